/*
 * Draws one session as a list row with its name, the place where it works, its last activity and a
 * menu of actions. The caller chooses how the name is drawn: the title alone, or the title behind
 * a mark for the status. Dragging and the menu are there only for a session that may be changed,
 * and during renaming a text field takes the place of the row's content. The row is memoised, so
 * the functions it is given should keep their identity between renders.
 */
import { memo, type DragEvent, type ReactNode } from "react"
import { sessionMenuBoundary } from "#shared/desktop/keybindings/index.ts"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  cn,
  IconBoxArchive,
  IconDots,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../../../base/keybindings/index.ts"
import {
  useSessionChanges,
  canChangeSession,
  getPlacementKind,
  PlacementIcon,
  placementOf,
  SessionMenuItems,
  putSessionInDrag,
  SessionStatusIcon,
  getSessionTitle,
  useSessionTitleFallbacks
} from "../../../../coding/session-lists/index.ts"
import { ChatTitleField, useRenameInPlace } from "../../../../talk/chat-actions/index.ts"
import { STATUS_GROUP_LABEL_KEYS, statusOf } from "./sessionGroups.ts"

export interface SessionRowProps {
  readonly session: CodeSession
  /**
   * Gets the title already worked out, since session.title itself may be missing.
   */
  readonly renderName: (session: CodeSession, title: string) => ReactNode
  /** Undefined for a row that is there already. */
  readonly enterDelayMs: number | undefined
  /** All that there are. */
  readonly projects: readonly Project[]
  /**
   * Passed in and not read here, so that rows given the same clock agree, and a memoised row
   * renders again when it moves.
   */
  readonly now: Date
  readonly onOpen: (session: CodeSession) => void
}

/** One session in its project's list. It can be dragged to another project of the sidebar. */
export const SessionRow = memo(function SessionRow({
  session,
  renderName,
  enterDelayMs,
  projects,
  now,
  onOpen
}: SessionRowProps) {
  const t = useTranslations("Code.left_panel")
  const format = useFormatter()
  // The fallbacks come from a hook, though it is called inside an argument. This line has to stay
  // above the early return for renaming, like the other hooks.
  const title = getSessionTitle(session, useSessionTitleFallbacks())
  const changes = useSessionChanges()
  // The menu starts the renaming, and its content gets onCloseAutoFocus from here too: a closing
  // menu by default gives the focus back to its trigger, while the title field needs it.
  const rename = useRenameInPlace()
  const placement = placementOf(session)
  // An unreadable date does not throw here but has NaN as its time, and the row then leaves the
  // time out. A date ahead of now is shown as now: with the clock at 10:05:00, 10:05:20 counts as
  // no time ago.
  const bumpedAt = new Date(session.bumpedAt)
  // This item has neither onClick nor drag handlers, so working in the field does not open or move
  // the session. The field starts with the session's own title or empty, never with the fallback,
  // which could otherwise be saved as a real name.
  if (rename.isRenaming) {
    return (
      <SivoListItem>
        <ChatTitleField
          title={session.title ?? ""}
          className="-ms-2.25 w-full"
          onClose={(next) => {
            // Renaming ends at once, without waiting for the request. An empty or missing result
            // sends nothing, so the old title stays.
            rename.stop()
            if (next) void changes.rename(session, next)
          }}
        />
      </SivoListItem>
    )
  }
  // One answer decides on both dragging and the menu. A session that may not be changed can still
  // be opened.
  const canChange = canChangeSession(session)
  // A delay of 0 still animates, as the tests are for undefined and not for a falsy value. The
  // "backwards" fill holds the first frame during the wait: with 120 the row stays in its starting
  // look for 120 ms and then settles.
  return (
    <SivoListItem
      onClick={() => onOpen(session)}
      {...(canChange && {
        draggable: true,
        // Puts the session into the drag's data, which is what a drop target has to go by.
        onDragStart: ({ dataTransfer }: DragEvent) => putSessionInDrag(dataTransfer, session)
      })}
      className={cn(enterDelayMs !== undefined && "motion-safe:animate-settle")}
      {...(enterDelayMs !== undefined && {
        style: { animationDelay: `${enterDelayMs}ms`, animationFillMode: "backwards" }
      })}
    >
      <SivoListItemContent direction="column">
        <SivoListItemLabel className="flex items-center gap-1.5">
          {renderName(session, title)}
        </SivoListItemLabel>
        <SivoListItemDescription className="flex items-center gap-1.5 text-ui-xs">
          <PlacementIcon placement={placement} className="mx-px size-3.5" />
          {t(`placement.${getPlacementKind(placement)}`)}
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        {!Number.isNaN(bumpedAt.getTime()) && (
          <time dateTime={session.bumpedAt} className="text-ui-xs">
            {/* The page's clock moves once a minute, and the service's may be ahead. */}
            {format.relativeTime(bumpedAt > now ? now : bumpedAt, now)}
          </time>
        )}
        {canChange && (
          <SivoDropdownMenu>
            <SivoDropdownMenuTrigger asChild>
              <SivoButton
                variant="ghost"
                mode="icon-only"
                icon={IconDots}
                aria-label={t("more", { name: title })}
                className="-me-1.5"
              />
            </SivoDropdownMenuTrigger>
            <SivoKeybindingBoundary boundary={sessionMenuBoundary} asChild>
              <SivoDropdownMenuContent align="end" onCloseAutoFocus={rename.onCloseAutoFocus}>
                <SessionMenuItems
                  session={session}
                  projects={projects}
                  onRename={rename.start}
                  onPick={(action) => action()}
                />
              </SivoDropdownMenuContent>
            </SivoKeybindingBoundary>
          </SivoDropdownMenu>
        )}
      </SivoListItemTrailing>
    </SivoListItem>
  )
})

/**
 * Isolates the title's writing direction from the text around it, and shows the full title on
 * hover where it is cut off. Like the variant below it is made once for the module, so passing it
 * does not upset the row's memo.
 */
export const renderPlainName = (_session: CodeSession, title: string): ReactNode => (
  <bdi title={title} className="truncate">
    {title}
  </bdi>
)

/** Without a heading above the row, nothing else tells how the session stands. */
export const renderCreatedName = (session: CodeSession, title: string): ReactNode => (
  <>
    <StatusMark session={session} />
    {renderPlainName(session, title)}
  </>
)

function StatusMark({ session }: { readonly session: CodeSession }) {
  const t = useTranslations("Code.project.sessions_list.status")
  const status = statusOf(session)
  const { isArchived } = session
  // Being archived goes before the status: a failed session that is archived gets the archive
  // label and box. The same label serves the image's accessible name and the tooltip, so the two
  // cannot differ.
  const label = t(isArchived ? "archived" : STATUS_GROUP_LABEL_KEYS[status])
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>
        <span role="img" aria-label={label} className="grid size-4 shrink-0 place-items-center">
          {isArchived ? (
            <IconBoxArchive aria-hidden size={16} className="text-muted" />
          ) : (
            <SessionStatusIcon status={status} />
          )}
        </span>
      </SivoTooltipTrigger>
      <SivoTooltipContent side="bottom">{label}</SivoTooltipContent>
    </SivoTooltip>
  )
}
