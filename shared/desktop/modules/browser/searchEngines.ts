/*
 * Builds search addresses from one table, whose keys also supply the engine type, the list and the
 * schema.
 */
import { Schema } from "effect"

const addresses = {
  duckduckgo: "https://duckduckgo.com/?q=",
  google: "https://www.google.com/search?q=",
  bing: "https://www.bing.com/search?q="
} as const
export type SearchEngine = keyof typeof addresses

export const searchEngines = Object.keys(addresses) as readonly SearchEngine[]
export const SearchEngine = Schema.Literals(searchEngines)

export function searchUrl(engine: SearchEngine, query: string): string {
  // Encoding keeps the query in one parameter: "a&b" becomes "a%26b".
  return addresses[engine] + encodeURIComponent(query)
}
