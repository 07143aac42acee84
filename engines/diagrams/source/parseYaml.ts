import { parse } from "yaml"
import { limits } from "../limits.ts"

/** Reads settings that stand in a source. Throws an error whose message says what is wrong with them. */
export function parseYaml(text: string): unknown {
  if (text.length > limits.yaml) throw new Error(`It is longer than ${limits.yaml} characters.`)
  // Where an error is gets looked up for each one, and a bad text has thousands.
  // Aliases may unfold without end, and no diagram needs them.
  return parse(text, { logLevel: "error", prettyErrors: false, maxAliasCount: 0 })
}
