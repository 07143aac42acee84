/*
 * Switches between recent sessions while a modifier is held. The first step takes a snapshot of
 * the sessions and the focused element, and later steps only move the selection within it. The
 * mounted list listens on the whole window: letting go of the modifiers or pressing Enter chooses,
 * while Escape or leaving the window cancels. Every way out goes through one function that closes
 * the list, gives the focus back and navigates only if something else was chosen.
 */
import { useEffect, useRef, useState } from "react"
import { createPortal } from "react-dom"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import {
  cn,
  IconPin,
  SivoTypographySpan,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import {
  getResolvedSessionStatus,
  getSessionTitle,
  SessionStatusIcon,
  useRecentCodeSessions,
  useSessionTitleFallbacks,
  type RecentCodeSession
} from "../../../coding/session-lists/index.ts"
import { useAppNavigation } from "../../../service/navigation/index.ts"
import { firstSelection, stepSelection, type StepDirection } from "./steps.ts"

/** What can be stepped through. */
export type SwitcherMode = "code"

export interface SessionSwitcherProps {
  readonly modes: readonly SwitcherMode[]
}

/** Steps through the sessions that were open last, for as long as the modifier is held. */
export const SessionSwitcher = ({ modes }: SessionSwitcherProps) =>
  modes.length === 0 ? null : <MixedSessionSwitcher />

const maxSessions = 10

interface Switch {
  /** As they were when it began: rows never move under the person's keys. */
  readonly sessions: readonly RecentCodeSession[]
  /**
   * An index into the sessions of this switch, not into the live recent ones.
   */
  readonly selected: number
  readonly focusBefore: Element | null
}

/**
 * Null means closed. Everything a running switch needs lives in this one state, so closing forgets
 * it all at once.
 */
function MixedSessionSwitcher() {
  const recent = useRecentCodeSessions(maxSessions)
  const { pathname, push } = useAppNavigation()
  const [current, setCurrent] = useState<Switch | null>(null)

  const step = (direction: StepDirection): void => {
    // While the list is open, the count comes from the snapshot: the live list may have changed
    // its length, and the index would then miss.
    const { length: count } = current?.sessions ?? recent
    if (count === 0) return
    const hasCurrent = recent.some(({ href }) => href === pathname)
    // With 4 sessions and the open one among them, the first step forward selects 1 and backward
    // 3. Later steps wrap: forward from 3 gives 0, and backward from 0 gives (0 + 3) % 4 = 3.
    setCurrent(
      current
        ? { ...current, selected: stepSelection(current.selected, count, direction) }
        : {
            sessions: recent,
            selected: firstSelection({ count, hasCurrent, direction }),
            focusBefore: document.activeElement
          }
    )
  }
  useSivoHandleKeybinding({
    keybinding: appCommands.nextRecentSession,
    enabled: recent.length > 0,
    handler: () => step("forward")
  })
  useSivoHandleKeybinding({
    keybinding: appCommands.previousRecentSession,
    enabled: recent.length > 0,
    handler: () => step("backward")
  })
  if (!current) return null
  const end = (chosen?: RecentCodeSession): void => {
    setCurrent(null)
    // The list took the focus when it mounted, so it goes back to where the person was, without
    // scrolling there.
    if (current.focusBefore instanceof HTMLElement) {
      current.focusBefore.focus({ preventScroll: true })
    }
    // With a single session that is already open, the selection is that session, and nothing is
    // pushed.
    if (chosen && chosen.href !== pathname) push(chosen.href)
  }
  return <SwitcherList {...current} onStep={step} onEnd={end} />
}

interface SwitcherListProps extends Switch {
  readonly onStep: (direction: StepDirection) => void
  /** Without a session, everything stays as it was. */
  readonly onEnd: (chosen?: RecentCodeSession) => void
}

function SwitcherList({ sessions, selected, onStep, onEnd }: SwitcherListProps) {
  const t = useTranslations("General.command_k.session_switcher")
  const list = useRef<HTMLDivElement>(null)
  const fallbacks = useSessionTitleFallbacks()

  const onKeyUp = useSivoStableCallback(({ ctrlKey, altKey, metaKey }: KeyboardEvent) => {
    // Runs for each key let go, but ends only when none of the three modifiers is still down. With
    // Ctrl+Tab, releasing Tab changes nothing and releasing Ctrl chooses. Shift isn't asked about,
    // so it can be released between steps.
    if (!ctrlKey && !altKey && !metaKey) onEnd(sessions[selected])
  })
  const onKeyDown = useSivoStableCallback((event: KeyboardEvent) => {
    const actions: Readonly<Record<string, () => void>> = {
      Escape: () => onEnd(),
      Enter: () => onEnd(sessions[selected]),
      ArrowDown: () => onStep("forward"),
      ArrowUp: () => onStep("backward")
    }
    const act = actions[event.key]
    // Other keys pass untouched, among them those that step through the keybindings.
    if (!act) return
    // Heard in the capture phase on the window, so a handled key reaches no element of the page:
    // Enter doesn't also press a button or send a text.
    event.preventDefault()
    event.stopPropagation()
    act()
  })
  // Once the window has lost the focus, the release of the modifier may never arrive here, and the
  // list would stay open. Leaving therefore cancels.
  const onBlur = useSivoStableCallback(() => onEnd())
  useEffect(() => {
    addEventListener("keyup", onKeyUp, { capture: true })
    addEventListener("keydown", onKeyDown, { capture: true })
    // Blur doesn't bubble, so without capture this hears the window itself and not the focus
    // moving between elements.
    addEventListener("blur", onBlur)
    // The active option is announced only while the listbox itself has the focus, which tabIndex
    // -1 allows from code.
    list.current?.focus({ preventScroll: true })
    return () => {
      // A listener is removed only if the type, function and capture flag are those it was added
      // with.
      removeEventListener("keyup", onKeyUp, { capture: true })
      removeEventListener("keydown", onKeyDown, { capture: true })
      removeEventListener("blur", onBlur)
    }
  }, [onKeyUp, onKeyDown, onBlur])

  return createPortal(
    <div
      ref={list}
      role="listbox"
      tabIndex={-1}
      aria-label={t("label")}
      aria-activedescendant={optionId(selected)}
      className={cn(
        "fixed inset-0 z-dialog mx-auto mt-28 mb-auto h-fit max-h-[calc(100dvh-160px)] w-120",
        "max-w-[calc(100vw-32px)] overflow-y-auto rounded-dialog bg-overlay p-2 text-ui-sm",
        "text-default shadow-dialog ring-1 ring-darker outline-none"
      )}
    >
      {sessions.map((session, index) => (
        <div
          key={session.id}
          id={optionId(index)}
          role="option"
          aria-selected={index === selected}
          onClick={() => onEnd(session)}
          className="flex min-h-8.5 items-center gap-2.5 rounded-control px-2.5 aria-selected:bg-state-brand"
        >
          <SessionStatusIcon status={getResolvedSessionStatus(session)} />
          <span dir="auto" className="min-w-0 flex-1 truncate">
            {getSessionTitle(session, fallbacks)}
          </span>
          {isPinnedSession(session) && <PinnedBadge label={t("pinned")} />}
          {(session.waitKind === "approval" || session.waitKind === "question") && (
            <WaitHintLabel waitKind={session.waitKind} />
          )}
        </div>
      ))}
    </div>,
    document.body
  )
}

/**
 * Shared by the options and aria-activedescendant, which must name the same element.
 */
const optionId = (index: number): string => `recent-session-${index}`

/**
 * Whatever isn't "approval" reads as a question, so callers check the kind first, as the list
 * above does.
 */
export function WaitHintLabel({ waitKind }: { readonly waitKind: string }) {
  const t = useTranslations("General")
  return (
    <SivoTypographySpan
      size="xs"
      variant="muted"
      className="shrink-0 rounded-sm border border-default px-1.5 whitespace-nowrap"
    >
      {waitKind === "approval"
        ? t("command_k.session_switcher.wait_approval")
        : t("command_k.session_switcher.wait_question")}
    </SivoTypographySpan>
  )
}

/**
 * The name is on the span and the icon is hidden, so it is announced once.
 */
export const PinnedBadge = ({ label }: { readonly label: string }) => (
  <span role="img" aria-label={label} title={label} className="shrink-0 text-muted">
    <IconPin aria-hidden size={14} className="[--icon-fill:currentColor]" />
  </span>
)
