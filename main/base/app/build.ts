import { existsSync, readFileSync } from "node:fs"
import { join } from "node:path"

/** The build puts the version in its place. */
declare const BUILD_VERSION: string

/** What the build made of the app's sources; scripts of the main process lie in its "main" folder. */
export const build = {
  version: BUILD_VERSION,
  mainFolder: import.meta.dirname,
  pagesFolder: join(import.meta.dirname, "../pages"),
  smallPagesFolder: join(import.meta.dirname, "../small-pages"),
  canvasRendererFolder: join(import.meta.dirname, "../canvas-renderer"),
  bridgeFolder: join(import.meta.dirname, "../bridge"),
  /** Of the encoder for recorded sound. */
  opusLibrary: join(import.meta.dirname, "opus.wasm"),
  messageBoxStyle: join(import.meta.dirname, "../message-box/style.css"),
  appIcon: join(import.meta.dirname, "../pages/favicons/oska.png")
}

/** The icon as data. The pages are not built for those who change them. */
export const readAppIcon = (): string =>
  existsSync(build.appIcon)
    ? `data:image/png;base64,${readFileSync(build.appIcon, "base64")}`
    : "data:,"
