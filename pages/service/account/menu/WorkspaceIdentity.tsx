/*
 * Renders a workspace as its icon and name in one line, with a folder standing in when the icon is
 * null and long names cut off.
 */
import { IconFolder } from "../../../base/design-system/index.ts"

export interface WorkspaceIdentityProps {
  readonly name: string
  /** An emoji. */
  readonly icon: string | null
}

export function WorkspaceIdentity({ name, icon }: WorkspaceIdentityProps) {
  return (
    <span className="flex min-w-0 flex-1 items-center gap-2">
      <span aria-hidden className="grid size-6 shrink-0 place-items-center text-muted">
        {icon ?? <IconFolder className="size-4" />}
      </span>
      <span className="min-w-0 truncate">{name}</span>
    </span>
  )
}
