import { useEffect, useRef, useState } from "react"
import { useSivoStableCallback } from "../../design-system/index.ts"
import type { EditorEntry, EditorFile } from "../EditorFile.ts"
import { chooseFallbackFile, chooseFileAfterDelete } from "./chooseActiveFile.ts"
import { getLatestChangedGeneratedFile } from "./getLatestChangedGeneratedFile.ts"

export interface ActiveFileInput {
  readonly files: readonly EditorFile[]
  readonly pinnedPaths: readonly string[]
  /** Given by a host that keeps the choice itself; null for none. */
  readonly activePath: string | null | undefined
  readonly onActivePathChange: ((path: string) => void) | undefined
  readonly isGenerating: boolean
}

export interface ActiveFile {
  readonly activeFile: EditorFile | undefined
  readonly select: (path: string) => void
  /** Called before the file or directory goes. */
  readonly leave: (deletedEntry: EditorEntry) => void
}

export function useActiveFile({
  files,
  pinnedPaths,
  activePath,
  onActivePathChange,
  isGenerating
}: ActiveFileInput): ActiveFile {
  const [ownPath, setOwnPath] = useState<string | null>(null)
  const isOwn = activePath === undefined
  const chosenPath = isOwn ? ownPath : activePath
  const activeFile =
    files.find(({ path }) => path === chosenPath) ??
    (isOwn ? chooseFallbackFile(files, pinnedPaths) : undefined)

  const show = (path: string): void => {
    if (isOwn) setOwnPath(path)
    onActivePathChange?.(path)
  }

  const contents = useRef<ReadonlyMap<string, string>>(new Map())
  const hasUserChosen = useRef(false)
  const followChanges = useSivoStableCallback(() => {
    if (!isGenerating) hasUserChosen.current = false
    else if (!hasUserChosen.current) {
      const latest = getLatestChangedGeneratedFile(files, contents.current)
      if (latest && latest !== activeFile) show(latest.path)
    }
    contents.current = new Map(files.map(({ path, content }) => [path, content]))
  })
  useEffect(followChanges, [followChanges, files, isGenerating])

  return {
    activeFile,
    select: (path) => {
      // Nobody is taken away from what they read, until the assistant writes again.
      hasUserChosen.current = true
      show(path)
    },
    leave: (deletedEntry) => {
      const next = chooseFileAfterDelete({ activeFile, deletedEntry, files, pinnedPaths })
      if (next === activeFile) return
      if (next) show(next.path)
      else if (isOwn) setOwnPath(null)
    }
  }
}
