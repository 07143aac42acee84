import { matchFontFaces } from "../fonts/fontFaces.ts"

const ID = /( id=")([^"]+)"/g
const REFERENCE = /(url\(#|href="#)([^)"]+)/g

/**
 * A drawing that can stand in the page several times. While one copy is hidden, the others would lose the
 * gradients and clips that they find by the same ids. Its fonts are in the page already.
 */
export function mountableMarkup(svg: string, mount: string): string {
  const rules = matchFontFaces(svg)
  const bare = rules.reduce((text, rule) => text.replace(rule, ""), svg)
  return bare
    .replaceAll(ID, (_, start: string, id: string) => `${start}${mount}-${id}"`)
    .replaceAll(REFERENCE, (_, start: string, id: string) => `${start}${mount}-${id}`)
}
