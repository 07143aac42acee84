/*
 * Maps the status of a meeting to an icon and a colour. One table holds both, and the component
 * and the colour function read from it, so they can't disagree.
 */
import type { MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"
import {
  IconCalendarCheck,
  IconCalendarClock,
  IconCalendarXmark,
  IconCircleXmark,
  IconMicrophone,
  IconOctagonCheck,
  IconPhoneVolume,
  IconSparkle,
  IconTimer,
  IconTriangleWarning,
  type IconComponent
} from "../../../base/design-system/index.ts"

/**
 * Whole class names, because Tailwind finds classes by their full text and would miss names put
 * together at run time.
 */
const tones = {
  subtle: "text-subtle",
  warning: "text-warning",
  success: "text-success",
  destructive: "text-danger"
} as const

/**
 * The `Record` type demands an entry for each status, so a new `MeetingStatus` doesn't compile
 * until it has an icon and a tone here.
 */
const statusIcons: Readonly<
  Record<MeetingStatus, { readonly icon: IconComponent; readonly tone: keyof typeof tones }>
> = {
  scheduled: { icon: IconCalendarClock, tone: "subtle" },
  joining: { icon: IconPhoneVolume, tone: "warning" },
  recording: { icon: IconMicrophone, tone: "warning" },
  processing: { icon: IconSparkle, tone: "warning" },
  completed: { icon: IconCalendarCheck, tone: "success" },
  failed: { icon: IconCircleXmark, tone: "destructive" },
  cancelled: { icon: IconCalendarXmark, tone: "subtle" },
  rate_limited: { icon: IconOctagonCheck, tone: "warning" },
  max_duration_reached: { icon: IconTimer, tone: "warning" },
  error: { icon: IconTriangleWarning, tone: "warning" }
}

export const getMeetingStatusIconColor = (status: MeetingStatus): string =>
  tones[statusIcons[status].tone]

/** Stands beside the words that say the same. */
export function MeetingStatusIcon({ status }: { readonly status: MeetingStatus }) {
  // Renamed with a capital, as JSX takes a lowercase name for an HTML element.
  const { icon: Icon } = statusIcons[status]
  return <Icon aria-hidden size={16} className={getMeetingStatusIconColor(status)} />
}
