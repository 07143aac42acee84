import { join } from "node:path"

/** The rules of the Public Suffix List, from the data of an installed package. */
export async function readSuffixRules(): Promise<readonly string[]> {
  const file = join(import.meta.dirname, "../../../../node_modules/psl/data/rules.js")
  const { default: rules } = (await import(file)) as { readonly default: readonly string[] }
  return rules
}
