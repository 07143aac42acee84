/*
 * Lays out a recording's pill in one of two sizes, chosen by whether it can be opened. The small
 * one has the status and the actions; the large one adds an avatar and the title and opens on a
 * click. Status and actions come in as finished nodes, so the caller decides what they say and do,
 * and only isMoving reaches the grid behind them.
 */
import type { ReactNode } from "react"
import { MeetingAvatar } from "../../avatar/MeetingAvatar.tsx"
import { MeetingPillGrid } from "./MeetingPillGrid.tsx"
import { MeetingPillProvider } from "./MeetingPillProvider.tsx"
import { MeetingPillText } from "./MeetingPillText.tsx"

export interface LiveMeetingPillProps {
  readonly meetingId: string
  readonly title: string
  /** What becomes of the recording now. */
  readonly status: ReactNode
  /**
   * Separate from status, because that is a finished node from which no state can be read.
   */
  readonly isMoving: boolean
  readonly actions: ReactNode
  /** Null on the meeting's own page, which has its title already. */
  readonly onOpen: (() => void) | null
}

/** A recording on its way, as a field on which small tiles wander around the words. */
export function LiveMeetingPill({
  meetingId,
  title,
  status,
  isMoving,
  actions,
  onOpen
}: LiveMeetingPillProps) {
  // The title isn't drawn in this size, but it still goes to the provider as the label.
  if (!onOpen) {
    return (
      <MeetingPillProvider size="sm" label={title}>
        <MeetingPillGrid isMoving={isMoving} />
        <MeetingPillText side="start" column={1} middleRow={1.5} className="px-1.5 text-ui-sm">
          {status}
        </MeetingPillText>
        <MeetingPillText side="end" column={1} middleRow={1.5}>
          {actions}
        </MeetingPillText>
      </MeetingPillProvider>
    )
  }
  // The button fills the pill beside the texts and doesn't wrap them, because the actions hold
  // buttons of their own and buttons can't be nested. Avatar, title and status ignore the pointer,
  // so a click on them reaches the button behind; the actions keep their clicks. Title and status
  // sit one row above and below the middle row of the avatar, 1.5 and 3.5 around 2.5.
  return (
    <MeetingPillProvider size="lg" label={title}>
      <button
        type="button"
        aria-label={title}
        className="absolute inset-0 focus-visible:-outline-offset-2"
        onClick={onOpen}
      >
        <MeetingPillGrid isMoving={isMoving} />
      </button>
      <MeetingPillText side="start" column={1} middleRow={2.5} className="pointer-events-none">
        <MeetingAvatar meetingId={meetingId} sizePx={48} />
      </MeetingPillText>
      <MeetingPillText
        side="start"
        column={5}
        middleRow={1.5}
        room={14}
        className="pointer-events-none h-4 px-1.5 text-ui-sm font-medium"
      >
        <bdi className="truncate">{title}</bdi>
      </MeetingPillText>
      <MeetingPillText
        side="start"
        column={5}
        middleRow={3.5}
        room={14}
        className="pointer-events-none h-4 px-1.5 text-ui-sm text-muted"
      >
        {status}
      </MeetingPillText>
      <MeetingPillText side="end" column={1} middleRow={2.5}>
        {actions}
      </MeetingPillText>
    </MeetingPillProvider>
  )
}
