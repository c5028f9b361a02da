# What the app stores know this game by. A release gives its own: cmake -B build -DTOLVAR_MYKET_PUBLIC_KEY=...
# These take the place of the keys that a store hands out with an account. They are public halves and sign nothing.
set(TOLVAR_CAFEBAZAAR_PUBLIC_KEY
    "MIHNMA0GCSqGSIb3DQEBAQUAA4G7ADCBtwKBrwDDbtcGf/5k+GnOB+NFcRZCrvAOnmR9YNAzuAAbAYxb/tX+BHhxSUdB06Z+tEIo8zk/8ch0t92trHVKnJgYGTtrehCkHjzWXpiL8vL0g22VxUtM5dRcTOXEOYKLpTTE/3eHsmvDQk5DcL+ojuvgSVZzZZ3l2t+lUM00TH/VmDspH+ehPCHc/T6HqAVR1sc/H2MqTobWqUFAWLFAaNyv2oFvZETgDMwUaPvJmm004vMCAwEAAQ=="
    CACHE STRING "The public key of Cafe Bazaar")
set(TOLVAR_MYKET_PUBLIC_KEY
    "MIGfMA0GCSqGSIb3DQEBAQUAA4GNADCBiQKBgQDQfSNDsdAgYo4sTXW8FHj8WhoIFxvEgIOOqIGTcz8HX70ahPXzmDNmXKbwQ89l2XdSqGgShMpBhD7vT7iNIt0bwJoHmWuvdlGHiGlunO5zEbmMe186SLjZem0zbczbwm/tPzDK5nUDfl0Ms7HhNazcJCqVZH+H+qdNObDYb2PfDwIDAQAB"
    CACHE STRING "The public key of Myket")
set(TOLVAR_DEVELOPER_PAYLOAD "tolvar-purchase-1" CACHE STRING "What marks a purchase as begun by this game")
