/*
 * Shows one group of recordings as a row that can be clicked: its title, a line of details and the
 * avatars of its participants. All of it is derived from `group` on each render. The row keeps no
 * state and leaves it to `onOpen` what a click does.
 */
import type { CalendarEventGroup } from "#shared/service/recordedMeetings.ts"
import {
  getBackgroundColorFromString,
  getInitials,
  SivoAvatar,
  SivoAvatarFallback,
  SivoAvatarGroup,
  SivoAvatarImage,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { DetailLine } from "../DetailLine.tsx"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { getMeetingDayLabel } from "../list/meetingTimes.ts"
import { useDayLabels } from "../list/useDayLabels.ts"

interface GroupRowProps {
  readonly group: CalendarEventGroup
  readonly title: string
  readonly onOpen: () => void
}

export function GroupRow({ group, title, onOpen }: GroupRowProps) {
  const t = useTranslations("Meetings.series")
  const format = useFormatter()
  const dayLabels = useDayLabels()
  const { latestMeeting, recordingCount, participants, additionalParticipantCount } = group
  // Where this gives no date, the details go without a day.
  const date = getMeetingDate(latestMeeting)
  // Somebody with neither a name nor a picture would be an empty circle, so they get no avatar.
  const known = participants.filter(({ name, profilePicUrl }) => name || profilePicUrl)
  // An empty array in place of a missing name makes `flatMap` drop that person: "Ana", null and
  // "Ben" give two names.
  const names = participants.flatMap(({ name }) => name ?? [])
  // An array, so that it can be spread below and adds nothing at zero. With the names "Ana" and
  // "Ben" and a count of 3, the list has three items, the last being the "more" text for 3.
  const others =
    additionalParticipantCount > 0 ? [t("more", { count: additionalParticipantCount })] : []
  // Details that don't apply stay in the array as falsy values: a single recording gives `false`
  // for its count, and a group without names or further people gives an empty string.
  const details = [
    recordingCount > 1 && t("count", { count: recordingCount }),
    date && getMeetingDayLabel({ date, ...dayLabels }),
    format.list([...names, ...others])
  ]
  // The avatars are hidden from screen readers, and their pictures have an empty `alt`, because
  // the names are already read out with the details.
  return (
    <SivoListItem onClick={onOpen}>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>
          <bdi title={title}>{title}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription>
          <DetailLine details={details} />
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        <SivoAvatarGroup aria-hidden>
          {known.map(({ name, profilePicUrl }, index) => (
            // Two people may have the same name.
            // oxlint-disable-next-line react/no-array-index-key
            <SivoAvatar key={index} className="size-6 rounded-full">
              {profilePicUrl && <SivoAvatarImage src={profilePicUrl} alt="" />}
              <SivoAvatarFallback
                className={`rounded-full ${getBackgroundColorFromString(name ?? "")}`}
              >
                {getInitials(name ?? "")}
              </SivoAvatarFallback>
            </SivoAvatar>
          ))}
        </SivoAvatarGroup>
      </SivoListItemTrailing>
    </SivoListItem>
  )
}
