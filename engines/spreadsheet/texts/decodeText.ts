/** Files write characters that XML forbids as _x0007_, and an underscore before such letters as _x005F_. */
const ESCAPED = /_x([\dA-Fa-f]{4})_/g
/** The grid has meanings of its own for them, and no font draws them. */
// oxlint-disable-next-line no-control-regex
const CONTROLS = /[\0-\u0008\u000B\u000C\u000E-\u001F]/g

/** A text as people see it: lines end with "\n". */
export function decodeText(text: string): string {
  if (!text.includes("_x") && !text.includes("\r")) return text
  return text
    .replaceAll(ESCAPED, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))
    .replaceAll(/\r\n?/g, "\n")
    .replaceAll(CONTROLS, "")
}
