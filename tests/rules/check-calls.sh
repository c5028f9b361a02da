#!/usr/bin/env bash
# Looks for the calls of calls-to-avoid.txt outside the folders where they are at home.
set -u
cd "$(dirname "$0")/../.." || exit 1
folders=(assets engine foundation server services simulation ui startup localserver)
found=0
while IFS= read -r line; do
  [[ $line == \#* || -z $line ]] && continue
  instead=${line##* | }; rest=${line% | *}
  homes=${rest##* |}; pattern=${rest% |*}
  excluded=()
  for home in $homes; do excluded+=(-e "^$home/"); done
  hits=$(grep -rnE --include='*.h' --include='*.cpp' -- "$pattern" "${folders[@]}")
  [ ${#excluded[@]} -gt 0 ] && hits=$(grep -v "${excluded[@]}" <<<"$hits")
  [ -z "$hits" ] && continue
  found=1
  printf 'Use instead: %s\n%s\n' "$instead" "$hits"
done < tests/rules/calls-to-avoid.txt
exit $found
