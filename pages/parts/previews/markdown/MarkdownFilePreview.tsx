import { useEffect, useMemo } from "react"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useModuleLinkCommands } from "../../links/index.ts"
import { withoutByteOrderMark } from "../kit/withoutByteOrderMark.ts"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { cutMarkdownSections } from "./cutMarkdownSections.ts"
import { MarkdownScrollArea } from "./MarkdownScrollArea.tsx"
import { DocumentFolderContext } from "./PreviewLinks.ts"

export function MarkdownFilePreview({
  path,
  text,
  onOpened,
  initialScroll,
  onScrollChange
}: TextPreviewProps) {
  const sections = useMemo(() => cutMarkdownSections(withoutByteOrderMark(text)), [text])
  const workspace = useModuleLinkCommands()?.workspace ?? null
  const tellOpened = useSivoStableCallback(() => onOpened?.())
  useEffect(tellOpened, [tellOpened])
  return (
    <DocumentFolderContext value={folderOf(path, workspace)}>
      <MarkdownScrollArea
        sections={sections}
        initialScrollPosition={initialScroll}
        onScrollChange={onScrollChange}
      />
    </DocumentFolderContext>
  )
}

/** Paths go from the workspace's folder, unless they are whole. */
function folderOf(path: string, workspace: string | null): string | null {
  const folder = path.slice(0, Math.max(0, path.lastIndexOf("/")))
  if (path.startsWith("/")) return folder || "/"
  return workspace && (folder ? `${workspace}/${folder}` : workspace)
}
