import type { FileLines } from "./toLines.ts"

/** Code editors that open a file at a line by a link of their own scheme, the best known first. */
export const EDITORS = {
  vscode: { name: "Visual Studio Code", scheme: "vscode" },
  "vscode-insiders": { name: "Visual Studio Code Insiders", scheme: "vscode-insiders" },
  vscodium: { name: "VSCodium", scheme: "vscodium" },
  cursor: { name: "Cursor", scheme: "cursor" },
  windsurf: { name: "Windsurf", scheme: "windsurf" },
  zed: { name: "Zed", scheme: "zed" }
} as const

export type EditorId = keyof typeof EDITORS
export const editorIds = Object.keys(EDITORS) as EditorId[]

const WINDOWS_DRIVE_PATH = /^[a-z]:[\\/]/i
/** What ends a path in an address, and what addresses cannot hold. */
const PATH_ESCAPES = /[^\w\-.~!$&'()*+,;=:@/]/gu

/** The link by which an editor opens a file, at a place in it. */
export function editorFileUrl(
  editor: EditorId,
  absolutePath: string,
  lines: FileLines | null
): string {
  const path = WINDOWS_DRIVE_PATH.test(absolutePath)
    ? `/${absolutePath.replaceAll("\\", "/")}`
    : absolutePath
  const encoded = path.toWellFormed().replace(PATH_ESCAPES, encodeURIComponent)
  const position = lines ? `:${lines.line}:${lines.column ?? 1}` : ""
  return `${EDITORS[editor].scheme}://file${encoded}${position}`
}
