import { answerSystemFont } from "../../system-fonts/index.ts"
import { isAppOriginAssetPath } from "./isAppOriginAssetPath.ts"
import { readShippedFile } from "./readShippedFile.ts"

export interface PageFiles {
  /** Where the built pages lie. */
  readonly pagesFolder: string
  /** Serves the pages from their sources instead, while developing. */
  readonly devServerURL: string | null
}

/** Scripts, styles, fonts and pictures of the pages. Null at addresses of other things. */
export async function answerPageFile(url: string, files: PageFiles): Promise<Response | null> {
  const { pathname, search } = new URL(url)
  const isDev = files.devServerURL !== null
  if (!isAppOriginAssetPath(pathname, { dev: isDev })) return null
  const systemFont = await answerSystemFont(pathname)
  return systemFont ?? readPageFile(isDev ? pathname + search : pathname, files)
}

export const readPageFile = (
  path: string,
  { pagesFolder, devServerURL }: PageFiles
): Promise<Response> =>
  devServerURL ? fetch(new URL(path, devServerURL)) : readShippedFile(pagesFolder, path)
