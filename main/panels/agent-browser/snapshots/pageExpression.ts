import type { PageScripts } from "../in-page/pageScripts.ts"
import script from "../in-page/pageScripts.ts?script"

/** The text of a script that does one thing in a page and gives what came of it. */
export function pageExpression<Name extends keyof PageScripts>(
  name: Name,
  payload: Parameters<PageScripts[Name]>[0]
): string {
  const json = JSON.stringify(payload)
    .replaceAll("\u2028", String.raw`\u2028`)
    .replaceAll("\u2029", String.raw`\u2029`)
  return `((payload) => {\n${script}\nreturn script.${name}(payload)\n})(${json})`
}
