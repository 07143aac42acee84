import type { ProjectProgram } from "./ProgramMessage.ts"
// oxlint-disable-next-line import/default -- the build gives the text of the script
import startScript from "./startProgram.ts?script"

/** `</script` and `<!--` would mean something to whoever reads the document. */
const asScriptText = (script: string): string =>
  script.replaceAll("</", String.raw`<\/`).replaceAll("<!--", String.raw`<\!--`)

const start = `<script>${asScriptText(startScript.trim())}</script>`

/** How many lines stand before a page's own. */
export const PAGE_LINES_BEFORE = start.split("\n").length - 1

export function projectDocument(program: ProjectProgram): string {
  const json = JSON.stringify(program).replaceAll("<", String.raw`\u003c`)
  return `<!doctype html><html><head><meta charset="utf-8"><title></title></head><body><div id="root"></div><script type="application/json" id="program">${json}</script>${start}</body></html>`
}

/** A page with our script before its own. What follows goes where it would have gone anyway. */
export function pageDocument(html: string): string {
  const type = /^(?:\s|<!--[^]*?-->)*<!doctype[^>]*>/i.exec(html)?.[0] ?? ""
  return type + start + html.slice(type.length)
}
