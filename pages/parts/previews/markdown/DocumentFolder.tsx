import { createContext, useContext, type ReactNode } from "react"
import { useModuleLinkCommands } from "../../links/index.ts"

const DocumentFolderContext = createContext<string | null>(null)

/** From where the relative addresses of the document around go. Null where it lies in no folder. */
export const useDocumentFolder = (): string | null => useContext(DocumentFolderContext)

export interface DocumentFolderProps {
  /** Of the document: from the workspace's folder, unless it is whole. */
  readonly path: string
  readonly children: ReactNode
}

/** Stands around what a document draws, so that links and pictures find the files beside it. */
export function DocumentFolder({ path, children }: DocumentFolderProps) {
  const workspace = useModuleLinkCommands()?.workspace ?? null
  const folder = folderOf(path, workspace)
  return <DocumentFolderContext value={folder}>{children}</DocumentFolderContext>
}

function folderOf(path: string, workspace: string | null): string | null {
  const folder = path.slice(0, Math.max(0, path.lastIndexOf("/")))
  if (path.startsWith("/")) return folder || "/"
  return workspace && (folder ? `${workspace}/${folder}` : workspace)
}
