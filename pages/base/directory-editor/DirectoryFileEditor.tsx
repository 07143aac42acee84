import { useEffect, useMemo, useRef, useState, type ReactNode, type Ref } from "react"
import type { FileCodeEditorProps, SyncIdentifier } from "../code-editor/index.ts"
import {
  IconSidebarLeftHide,
  IconSidebarLeftShow,
  SivoButton,
  SivoFileTreeLayout,
  useSivoStableCallback
} from "../design-system/index.ts"
import { useTranslations } from "../i18n/index.ts"
import { ActiveFileText, type FileAreaProps } from "./active-file/ActiveFileText.tsx"
import { useActiveFile } from "./active-file/useActiveFile.ts"
import { DirectoryFileEditorPlaceholder } from "./DirectoryFileEditorPlaceholder.tsx"
import type { EditorFile } from "./EditorFile.ts"
import type { FileTreeVisibility } from "./getResolvedIsSidebarCollapsed.ts"
import { validateDirectoryEditorPath } from "./paths/validateDirectoryEditorPath.ts"
import { DirectoryTree } from "./tree/DirectoryTree.tsx"
import { useDirectoryTree, type DirectoryEditorChanges } from "./tree/useDirectoryTree.ts"
import { useTreeVisibility } from "./useTreeVisibility.ts"

export interface DirectoryFileEditorProps extends DirectoryEditorChanges {
  readonly files: readonly EditorFile[]
  /** Only from a host that keeps the choice itself; null for none. */
  readonly activePath?: string | null | undefined
  readonly onActivePathChange?: ((path: string) => void) | undefined
  /** Files and directories that stand first, in this order. */
  readonly pinnedPaths?: readonly string[] | undefined
  readonly isReadOnly?: boolean | undefined
  readonly fileTreeVisibility?: FileTreeVisibility | undefined
  /** While the assistant writes, the file that changed last is shown. */
  readonly isGenerating?: boolean | undefined
  /**
   * For a host that answers edits late: what it gives is taken over only with a new identifier. Another
   * `id` is another directory.
   */
  readonly syncIdentifier?: SyncIdentifier | undefined
  /** In place of the code editor. */
  readonly renderFile?: ((area: FileAreaProps) => ReactNode) | undefined
  /** Gets the code editor, which all files share. */
  readonly onMount?: FileCodeEditorProps["onMount"]
}

/** In rem: names stay readable in a narrow window. */
const SMALLEST_INITIAL_TREE = 11
const nothingPinned: readonly string[] = []
const showFileText = (area: FileAreaProps) => <ActiveFileText {...area} />

/** The files of a small directory in a tree, beside the text of one of them. The host keeps them. */
export function DirectoryFileEditor(props: DirectoryFileEditorProps) {
  return <OneDirectory key={props.syncIdentifier?.id} {...props} />
}

function OneDirectory({
  files,
  activePath,
  onActivePathChange,
  pinnedPaths = nothingPinned,
  isReadOnly: isHostReadOnly = false,
  fileTreeVisibility = "auto",
  isGenerating = false,
  syncIdentifier,
  renderFile = showFileText,
  onMount,
  ...changes
}: DirectoryFileEditorProps) {
  const isReadOnly = isHostReadOnly || !changes.onWriteFile
  const validFiles = useMemo(
    () => files.filter(({ path }) => validateDirectoryEditorPath(path).isValid),
    [files]
  )
  const fileCount = validFiles.length
  const { isCollapsed, isOverText, toggle, showText, changeRoom } = useTreeVisibility({
    fileCount,
    fileTreeVisibility
  })
  const toldPath = useRef(activePath)
  const active = useActiveFile({
    files: validFiles,
    pinnedPaths,
    activePath,
    onActivePathChange: (path) => {
      toldPath.current = path
      onActivePathChange?.(path)
    },
    isGenerating
  })
  // What the host opens by itself is to be seen, also where the tree lies over the text.
  const showHostsChoice = useSivoStableCallback(() => {
    if (activePath !== toldPath.current) showText()
    toldPath.current = activePath
  })
  useEffect(showHostsChoice, [showHostsChoice, activePath])
  const tree = useDirectoryTree({ ...changes, files: validFiles, pinnedPaths, isReadOnly, active })
  const [treeWidth, setTreeWidth] = useState<number>()
  const toggleButton = useRef<HTMLElement>(null)
  const { activeFile } = active
  const chooseFile = (path: string): void => {
    active.select(path)
    if (!isOverText) return
    // The row that has the focus goes with the tree.
    toggleButton.current?.focus()
    showText()
  }
  const shownTree = <DirectoryTree tree={tree} active={{ ...active, select: chooseFile }} />
  return (
    <SivoFileTreeLayout
      treeWidth={treeWidth}
      onTreeWidthInitialized={(width) => setTreeWidth(Math.max(width, SMALLEST_INITIAL_TREE))}
      onTreeWidthChange={setTreeWidth}
      isTreeCollapsed={isCollapsed || isOverText}
      onNarrowChange={changeRoom}
      preview={
        <div className="flex h-full min-h-0 flex-col">
          {fileTreeVisibility === "toggleable" && (
            <TreeToggle
              button={toggleButton}
              isCollapsed={isCollapsed}
              path={activeFile?.path}
              onToggle={toggle}
            />
          )}
          <div className="relative min-h-0 flex-1">
            <div inert={isOverText && !isCollapsed} className="h-full">
              {activeFile ? (
                renderFile({
                  file: activeFile,
                  isReadOnly: isReadOnly || activeFile.capabilities?.canEdit === false,
                  isGenerating,
                  syncIdentifier,
                  onMount,
                  onChange: (content) => changes.onWriteFile?.(activeFile.path, content)
                })
              ) : (
                <NoFile isEmpty={fileCount === 0} canCreate={!isReadOnly && !isCollapsed} />
              )}
            </div>
            {isOverText && !isCollapsed && (
              <div className="absolute inset-0 z-sticky bg-card">{shownTree}</div>
            )}
          </div>
        </div>
      }
    >
      {!isOverText && shownTree}
    </SivoFileTreeLayout>
  )
}

interface TreeToggleProps {
  readonly button: Ref<HTMLElement>
  readonly isCollapsed: boolean
  readonly path: string | undefined
  readonly onToggle: () => void
}

function TreeToggle({ button, isCollapsed, path, onToggle }: TreeToggleProps) {
  const t = useTranslations("DirectoryEditor")
  return (
    <div className="flex h-9 shrink-0 items-center gap-2 border-b border-default px-1.5">
      <SivoButton
        ref={button}
        variant="ghost"
        mode="icon-only"
        icon={isCollapsed ? IconSidebarLeftShow : IconSidebarLeftHide}
        aria-label={t(isCollapsed ? "show_files" : "hide_files")}
        onClick={onToggle}
      />
      <bdi dir="ltr" title={path} className="truncate text-ui-sm text-muted">
        {path}
      </bdi>
    </div>
  )
}

interface NoFileProps {
  readonly isEmpty: boolean
  readonly canCreate: boolean
}

function NoFile({ isEmpty, canCreate }: NoFileProps) {
  const t = useTranslations("DirectoryEditor")
  const description = canCreate ? "empty.create" : "empty.description"
  return (
    <DirectoryFileEditorPlaceholder
      title={t(isEmpty ? "empty.title" : "none_open.title")}
      description={t(isEmpty ? description : "none_open.description")}
    />
  )
}
