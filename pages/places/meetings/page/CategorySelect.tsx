/*
 * Lets somebody choose a meeting's category from a list. A choice is applied at once if there is
 * no summary to lose, and otherwise after a confirmation. Either way its outcome is tracked, with
 * the old and the new category. The list itself keeps no state: it shows the meeting's category,
 * so a cancelled choice leaves the old one standing.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  meetingCategories,
  type MeetingCategory,
  type MeetingDetails
} from "#shared/records/meetings/meetingDetails.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { hasSummaryContent } from "../summary/summaryProgress.ts"

interface CategorySelectProps {
  readonly meeting: MeetingDetails
  readonly onChoose: (category: MeetingCategory) => void
}

/** What the meeting was about. Another answer brings another summary, so that people are asked first. */
export function CategorySelect({ meeting, onChoose }: CategorySelectProps) {
  const t = useTranslations("Meetings.category")
  const { confirm } = useSivoConfirmDialog()
  // A meeting without a category counts as "other". Choosing "other" for it is therefore no
  // change, and is neither tracked nor passed on.
  const current = meeting.category ?? "other"
  const choose = (category: MeetingCategory): void => {
    if (category === current) return
    const hasSummary = hasSummaryContent(meeting)
    const tell = (outcome: "applied" | "cancelled") =>
      track(TrackingEventName.MEETING_CATEGORY_SELECTED, {
        meeting_id: meeting.id,
        previous_category: current,
        category,
        has_summary: hasSummary,
        outcome
      })
    // Tells `onClose` whether the dialog closes after a confirmation or without one.
    let isApplied = false
    // The flag is set first, so that whatever closes the dialog from here on doesn't count as a
    // cancellation.
    const applyChoice = () => {
      isApplied = true
      tell("applied")
      onChoose(category)
    }
    if (!hasSummary) {
      applyChoice()
      return
    }
    confirm({
      title: t("change_title"),
      description: t("change_description"),
      confirm: { label: t("change"), isDestructive: true, onClick: applyChoice },
      // Relies on the confirming click being handled before the dialog closes. The other way
      // round, one choice would be tracked as cancelled and then as applied.
      onClose: () => {
        if (!isApplied) tell("cancelled")
      }
    })
  }
  return (
    <div className="flex items-center text-ui-sm text-subtle">
      <span aria-hidden>{t("label")}</span>
      <SivoSelect value={current} onValueChange={(value) => choose(value as MeetingCategory)}>
        <SivoSelectTrigger
          aria-label={t("label")}
          className="w-auto bg-transparent inset-ring-transparent"
        />
        <SivoSelectContent>
          {meetingCategories.map((category) => (
            <SivoSelectItem key={category} value={category}>
              {t(category)}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
    </div>
  )
}
