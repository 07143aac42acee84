import { parseJson } from "#shared/helpers/values/parseJson.ts"

/** Shows texts of several lines in JSON as such. What comes out is for reading: it is no JSON any more. */
export function formatMultilineJsonStrings(code: string): string {
  if (parseJson(code) === undefined) return code
  return code.replace(/"(?:[^"\\]|\\.)*"/g, (literal) => {
    const value = parseJson(literal)
    if (typeof value !== "string" || !value.includes("\n")) return literal
    const lines = value.split(/\r?\n/).map((line) => JSON.stringify(line).slice(1, -1))
    return `"${lines.join("\n")}"`
  })
}
