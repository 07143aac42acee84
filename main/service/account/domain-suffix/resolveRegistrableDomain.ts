import tables from "./suffixTables.json" with { type: "json" }
import { SuffixTrie } from "./SuffixTrie.ts"

let trie: SuffixTrie | undefined

/**
 * The part of a host name that somebody can register: a public suffix, such as "co.uk", and the label
 * in front of it. Null when there is none. `hostname` is lower-case and in ASCII form.
 */
export function resolveRegistrableDomain(hostname: string): string | null {
  const suffixStart = findPublicSuffix(hostname)
  if (suffixStart === 0) return null
  const start = hostname.lastIndexOf(".", suffixStart - 2) + 1
  return hostname.slice(start)
}

function findPublicSuffix(hostname: string): number {
  trie ??= new SuffixTrie(tables)
  const exception = trie.findSuffix(tables.exceptionsRoot, hostname)
  // An exception takes its own first label out of the suffix.
  if (exception !== -1) return hostname.indexOf(".", exception) + 1
  const rule = trie.findSuffix(tables.rulesRoot, hostname)
  // Under a top-level domain that the list does not know, everybody registers directly.
  return rule === -1 ? hostname.lastIndexOf(".") + 1 : rule
}
