/*
 * Draws the bar above a file: the button that shows or hides the tree, the path, and whatever the
 * caller adds as `children`. Whether the tree is shown is the caller's state.
 */
import type { ReactNode } from "react"
import { IconSidebarLeft, SivoButton } from "../../../base/design-system/index.ts"
import type { ModuleTranslator } from "../../dock/index.ts"

export interface FileToolbarProps {
  readonly t: ModuleTranslator
  readonly path: string
  readonly isTreeShown: boolean
  readonly onToggleTree: () => void
  readonly children?: ReactNode
}

/** Where the file lies, and the way to the others. */
export function FileToolbar({ t, path, isTreeShown, onToggleTree, children }: FileToolbarProps) {
  // For "docs/plan.md" this is 5, which gives "docs/" and "plan.md". Without a slash it is 0 and
  // the whole path is the name. The folder part shrinks first when room is short.
  const nameStart = path.lastIndexOf("/") + 1
  return (
    <div className="flex h-9 shrink-0 items-center gap-2 border-b border-default px-2">
      <SivoButton
        size="xs"
        variant="ghost"
        mode="icon-only"
        icon={IconSidebarLeft}
        aria-label={t(isTreeShown ? "tree_hide" : "tree_show")}
        aria-pressed={isTreeShown}
        onClick={onToggleTree}
      />
      <div className="flex min-w-0 flex-1">
        <div dir="ltr" title={path} className="flex min-w-0 text-ui-xs">
          <span className="min-w-0 truncate text-subtle">{path.slice(0, nameStart)}</span>
          <span className="max-w-full shrink-0 truncate">{path.slice(nameStart)}</span>
        </div>
      </div>
      {children}
    </div>
  )
}
