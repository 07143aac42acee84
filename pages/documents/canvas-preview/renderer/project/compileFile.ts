/*
 * Turns one project file into the text of a JavaScript module, choosing the way by the ending of
 * its path. Scripts go through Sucrase, styles become a script that adds a style element, and JSON
 * becomes a default export. Whatever is left exports a data address or its plain text.
 */
import { transform } from "sucrase"
import type { CanvasFile } from "#shared/records/canvas/CanvasFolder.ts"

const pictureTypes: Readonly<Record<string, string>> = {
  gif: "image/gif",
  jpeg: "image/jpeg",
  jpg: "image/jpeg",
  png: "image/png",
  svg: "image/svg+xml",
  webp: "image/webp"
}

/** Rules that only Tailwind understands. */
const tailwindRules =
  /@(?:apply|tailwind|theme|utility|variant|custom-variant)\b|@import\s+["']tailwindcss/

/**
 * The file as a script that others can import. Each line stays where it was. Throws the compiler's
 * `SyntaxError`.
 */
export function compileFile(path: string, file: CanvasFile): string {
  const extension = /\.([^./]+)$/.exec(path)?.[1]?.toLowerCase() ?? ""
  if (/^(?:m?js|jsx|ts|tsx)$/.test(extension)) return compileScript(file.content, extension)
  if (extension === "css") return styleScript(file.content)
  if (extension === "json") return `export default ${file.content}`
  // The file's own media type wins over its ending. With neither a type nor an encoding, as for a
  // plain `notes.md`, the export is the text itself.
  const pictureType = file.mediaType ?? pictureTypes[extension]
  return `export default ${JSON.stringify(
    pictureType || file.encoding ? toAddress(file, pictureType) : file.content
  )}`
}

/**
 * Plain `.ts` goes without JSX, because a cast such as `<T>value` would be read as an element.
 * `.js` and `.mjs` do get it.
 */
function compileScript(content: string, extension: string): string {
  const { code } = transform(content, {
    transforms: [
      ...(extension === "ts" ? [] : (["jsx"] as const)),
      ...(extension.startsWith("ts") ? (["typescript"] as const) : [])
    ],
    jsxRuntime: "automatic",
    production: true,
    disableESTransforms: true
  })
  return code
}

/** Classes that are imported by name keep it. */
const styleScript = (css: string): string =>
  `const style = document.createElement("style")
${tailwindRules.test(css) ? 'style.type = "text/tailwindcss"' : ""}
style.textContent = ${JSON.stringify(css)}
document.head.append(style)
export default new Proxy({}, { get: (_, name) => name })`

/**
 * `encodeURIComponent` throws on half a surrogate pair, so the text is made well-formed first.
 */
const toAddress = ({ content, encoding }: CanvasFile, type = "application/octet-stream"): string =>
  encoding
    ? `data:${type};base64,${content}`
    : `data:${type},${encodeURIComponent(content.toWellFormed())}`
