/*
 * Draws one meeting of a list: its name, a line of detail, its status and its actions. The save
 * state that this computer holds for the meeting, if there is one, decides much of the row: where
 * a click leads, whether a reason and a retry button appear, and what the status and the menu are
 * given.
 */
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { buildMeetingPath } from "#shared/records/meetings/meetingPaths.ts"
import {
  SivoButton,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { MeetingActionsMenu } from "../actions/MeetingActionsMenu.tsx"
import { DetailLine } from "../DetailLine.tsx"
import { saveAgain } from "../recording/saveAgain.ts"
import type { DesktopRecordingControls } from "../recording/useDesktopRecordingControls.ts"
import { MeetingRowStatus } from "./MeetingRowStatus.tsx"

/** What this computer has to do with the meetings of a list. While it records none, it names none. */
export type RecordedHere = Pick<
  DesktopRecordingControls,
  "meetingId" | "title" | "saveStates" | "retryMeetingSave"
> & { readonly onDeleted: (meetingId: string) => void }

interface MeetingRowProps {
  readonly meeting: MeetingSummary
  /** Its name. */
  readonly title: string
  /** What tells it from the other rows, where that isn't the name. */
  readonly label?: string
  /**
   * Comes ready for display, such as the time of the meeting. The row only adds the reason for a
   * failed save to it.
   */
  readonly detail: string
  readonly recordedHere: RecordedHere
}

/**
 * `label` is what the row shows, and `title` is what the retry button and the menu are given.
 * Where no label is given they are the same.
 */
export function MeetingRow({
  meeting,
  title,
  label = title,
  detail,
  recordedHere
}: MeetingRowProps) {
  const t = useTranslations("Meetings.unsaved")
  const { push } = useAppNavigationActions()
  const { id } = meeting
  const { meetingId, saveStates } = recordedHere
  // Undefined where this computer has nothing left to save for the meeting. The click then opens
  // the meeting's path without naming a part of it.
  const saveState = saveStates.get(id)
  // Any save state other than "saving" counts as waiting. The row then gives the failure reason,
  // or "offline" where none is known, and offers to save again. During a save both disappear, so
  // that a second one can't be started from here.
  const isWaiting = saveState !== undefined && saveState.status !== "saving"
  return (
    // Of what isn't saved yet, there are only words.
    <SivoListItem onClick={() => push(buildMeetingPath(id, saveState && "transcript"))}>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>
          <bdi title={label}>{label}</bdi>
        </SivoListItemLabel>
        <SivoListItemDescription>
          <DetailLine details={[detail, isWaiting && t(saveState.failureReason ?? "offline")]} />
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        <MeetingRowStatus meeting={meeting} saveState={saveState} />
        {isWaiting && (
          <SivoButton
            size="sm"
            variant="secondary"
            aria-label={t("retry_named", { title })}
            onClick={() => saveAgain(saveState, recordedHere)}
          >
            {t("retry")}
          </SivoButton>
        )}
        <MeetingActionsMenu
          meeting={meeting}
          title={title}
          saveState={saveState}
          isRecordedHere={meetingId === id}
          onDeleted={() => recordedHere.onDeleted(id)}
        />
      </SivoListItemTrailing>
    </SivoListItem>
  )
}
