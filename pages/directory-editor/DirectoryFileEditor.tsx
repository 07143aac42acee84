/*
 * Shows the files of a directory as a tree beside the text of the open one. Files whose path is
 * not valid are dropped first, and both hooks work on what is left: useActiveFile settles which
 * file is open, and useDirectoryTree takes that result together with the host's change functions.
 * An edit goes out through onWriteFile with the path of its file, and the new text comes back only
 * in the host's next `files`. What is kept here is the tree's width and whether the user has
 * closed it.
 */
import { useMemo, useState, type ReactNode } from "react"
import {
  IconSidebarLeftHide,
  IconSidebarLeftShow,
  SivoButton,
  SivoFileTreeLayout
} from "../design-system/index.ts"
import { useTranslations } from "../i18n/index.ts"
import type { SyncIdentifier } from "../code-editor/index.ts"
import { ActiveFileText, type FileAreaProps } from "./active-file/ActiveFileText.tsx"
import { useActiveFile } from "./active-file/useActiveFile.ts"
import { DirectoryFileEditorPlaceholder } from "./DirectoryFileEditorPlaceholder.tsx"
import type { EditorFile } from "./EditorFile.ts"
import {
  getResolvedIsSidebarCollapsed,
  type FileTreeVisibility
} from "./getResolvedIsSidebarCollapsed.ts"
import { validateDirectoryEditorPath } from "./paths/validateDirectoryEditorPath.ts"
import { DirectoryTree } from "./tree/DirectoryTree.tsx"
import { useDirectoryTree, type DirectoryEditorChanges } from "./tree/useDirectoryTree.ts"

export interface DirectoryFileEditorProps extends DirectoryEditorChanges {
  readonly files: readonly EditorFile[]
  /** Only from a host that keeps the choice itself; null for none. */
  readonly activePath?: string | null | undefined
  readonly onActivePathChange?: ((path: string) => void) | undefined
  /** Files and directories that stand first, in this order. */
  readonly pinnedPaths?: readonly string[] | undefined
  /**
   * False is not enough to allow edits: onWriteFile has to be there too, and a file can still
   * refuse by its canEdit.
   */
  readonly isReadOnly?: boolean | undefined
  /**
   * Left out, it counts as "auto". The button above the file is drawn only for "toggleable".
   */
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
}

/** In rem: names stay readable in a narrow window. */
const SMALLEST_INITIAL_TREE = 11
/**
 * One array for all draws. A literal as the default would be a new array each time and would look
 * like a change to whatever compares it.
 */
const nothingPinned: readonly string[] = []
const showFileText = (area: FileAreaProps) => <ActiveFileText {...area} />

/** The files of a small directory in a tree, beside the text of one of them. The host keeps them. */
export function DirectoryFileEditor(props: DirectoryFileEditorProps) {
  // Another id mounts OneDirectory anew, so the width, the closed tree and the state of both hooks
  // start afresh. A new identifier with the same id keeps them.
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
  ...changes
}: DirectoryFileEditorProps) {
  // Without onWriteFile nobody could take an edit, so the editor is read-only even where the host
  // has not asked for it.
  const isReadOnly = isHostReadOnly || !changes.onWriteFile
  // The result stays the same array until the host gives another one. A dropped file is missing
  // from the tree and from the file count as well.
  const validFiles = useMemo(
    () => files.filter(({ path }) => validateDirectoryEditorPath(path).isValid),
    [files]
  )
  // Has to come before useDirectoryTree, which takes its result.
  const active = useActiveFile({
    files: validFiles,
    pinnedPaths,
    activePath,
    onActivePathChange,
    isGenerating
  })
  const tree = useDirectoryTree({ ...changes, files: validFiles, pinnedPaths, isReadOnly, active })
  // Only one of the inputs to isCollapsed. The button stores the opposite of the resolved state,
  // which is what the user sees, and not the opposite of this value.
  const [isClosedByUser, setIsClosedByUser] = useState(false)
  const isCollapsed = getResolvedIsSidebarCollapsed({
    fileCount: validFiles.length,
    fileTreeVisibility,
    toggleableCollapsedState: isClosedByUser
  })
  // Undefined until the layout reports its first width. That one is raised to the minimum, so 8
  // becomes 11 and 15 stays 15; later widths are stored as they come.
  const [treeWidth, setTreeWidth] = useState<number>()
  const { activeFile } = active
  return (
    <SivoFileTreeLayout
      treeWidth={treeWidth}
      onTreeWidthInitialized={(width) => setTreeWidth(Math.max(width, SMALLEST_INITIAL_TREE))}
      onTreeWidthChange={setTreeWidth}
      isTreeCollapsed={isCollapsed}
      preview={
        <div className="flex h-full min-h-0 flex-col">
          {fileTreeVisibility === "toggleable" && (
            <TreeToggle
              isCollapsed={isCollapsed}
              path={activeFile?.path}
              onToggle={() => setIsClosedByUser(!isCollapsed)}
            />
          )}
          <div className="min-h-0 flex-1">
            {activeFile ? (
              renderFile({
                file: activeFile,
                isReadOnly: isReadOnly || activeFile.capabilities?.canEdit === false,
                isGenerating,
                syncIdentifier,
                // Holds the path of the draw it was made in, so a late call still writes to the
                // file it belongs to.
                onChange: (content) => changes.onWriteFile?.(activeFile.path, content)
              })
            ) : (
              <NoFile isEmpty={validFiles.length === 0} canCreate={!isReadOnly && !isCollapsed} />
            )}
          </div>
        </div>
      }
    >
      <DirectoryTree tree={tree} active={active} />
    </SivoFileTreeLayout>
  )
}

interface TreeToggleProps {
  readonly isCollapsed: boolean
  readonly path: string | undefined
  readonly onToggle: () => void
}

/**
 * The path is set from left to right even on a page that runs the other way, or its slashes and
 * dots could change places. The title gives it in full where it is cut off.
 */
function TreeToggle({ isCollapsed, path, onToggle }: TreeToggleProps) {
  const t = useTranslations("DirectoryEditor")
  return (
    <div className="flex h-9 shrink-0 items-center gap-2 border-b border-default px-1.5">
      <SivoButton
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

/**
 * canCreate matters only when there are no files at all. The caller passes false while the tree is
 * collapsed, so the text does not speak of creating files beside a hidden tree.
 */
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
