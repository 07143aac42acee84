import { relative, resolve, sep } from "node:path"
import { isFileInside, type LocalFileRoot } from "./rootFiles.ts"
import { LOCAL_FILE_PROTOCOL_ORIGIN } from "./serveLocalFiles.ts"

/** The address of a file below a root. Throws for one that lies elsewhere. */
export function buildLocalFileUrl(root: LocalFileRoot, filePath: string): string {
  const [folder, file] = [resolve(root.path), resolve(filePath)]
  if (!isFileInside(folder, file)) {
    throw new Error(`Local file is outside the allowed root ${root.name}`)
  }
  const segments = [root.name, ...relative(folder, file).split(sep)]
  return `${LOCAL_FILE_PROTOCOL_ORIGIN}/${segments.map(encodeURIComponent).join("/")}`
}
