import { isRelativePath, localFileLinkHref, localFilePath } from "#shared/desktop/links/index.ts"
import { useModuleLinkCommands } from "../../links/index.ts"
import { useDocumentFolder } from "./DocumentFolder.tsx"

/** Where a document's picture lies on this machine. */
export function usePicturePath(src: string | undefined): string | null {
  const workspace = useModuleLinkCommands()?.workspace ?? null
  const folder = useDocumentFolder()
  return src === undefined || workspace === null || folder === null
    ? null
    : picturePathOf(src, folder, workspace)
}

/** Null for what is not in the workspace. "/logo.png" begins at a website's root, which nobody knows here. */
export function picturePathOf(src: string, folder: string, workspace: string): string | null {
  if (!isRelativePath(src) || /^[\\/]/.test(src)) return null
  const url = URL.parse(localFileLinkHref(src.split("?", 1)[0]!, folder) ?? "")
  const path = url && localFilePath(url)
  const isInside = path?.startsWith(workspace) && /[\\/]/.test(path.charAt(workspace.length))
  return isInside ? path : null
}
