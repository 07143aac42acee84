import { createContext, useContext, useMemo, type ReactNode } from "react"

/** A file of a message or of the composer, as its previews know it. */
export interface DisplayedFile {
  readonly name: string
  /** A MIME type, or "image". */
  readonly type?: string | undefined
}

interface FileDisplay {
  readonly files: readonly DisplayedFile[]
}

const noFiles: FileDisplay = { files: [] }
const FileDisplayContext = createContext(noFiles)

export function FileDisplayProvider({
  files = noFiles.files,
  children
}: Partial<FileDisplay> & { readonly children: ReactNode }) {
  return (
    <FileDisplayContext value={useMemo(() => ({ files }), [files])}>{children}</FileDisplayContext>
  )
}

/** All files that are shown together. */
export const useFiledisplay = (): FileDisplay => useContext(FileDisplayContext)
