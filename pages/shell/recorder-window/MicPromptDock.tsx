/*
 * Draws the question for a prompt whose trigger is "mic". A closed menu offers "start"; an open
 * one offers "mute_app" in its place, and above it the meetings to choose from, if the context has
 * any. No state is kept here: a press goes out through `onAction`, and whether the menu is open
 * comes back in as `isMenuOpen`.
 */
import type { RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import type { MeetingChoice, PromptContext } from "#shared/desktop/recording/states.ts"
import { IconDots, SivoButton } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { PromptAnswer } from "./PromptAnswer.tsx"
import { PromptCard } from "./PromptCard.tsx"
import { PromptLabelIcon } from "./PromptLabelIcon.tsx"

export interface MicPromptDockProps {
  /**
   * Only the "mic" member of the union, so the caller has to check `trigger` before it renders
   * this.
   */
  readonly context: Extract<PromptContext, { readonly trigger: "mic" }>
  readonly isMenuOpen: boolean
  readonly onAction: RecorderAPI["sendAction"]
}

/** A program has begun to listen. What its menu offers takes the place of the answer. */
export function MicPromptDock({ context, isMenuOpen, onAction }: MicPromptDockProps) {
  const t = useTranslations("recorder")
  // An empty meeting title counts as none, and the detail then names the app.
  const { appName: app, meeting, meetingChoices } = context
  // With choices the name is written on the button. Without them the button is only an icon, and
  // the name serves as its label and tooltip.
  const menuName = t(meetingChoices ? "actions.otherMeeting" : "actions.menu")
  return (
    <PromptCard
      title={t("prompt.title")}
      detail={meeting?.title || t("prompt.app", { app })}
      icon={<PromptLabelIcon context={context} />}
      onDismiss={() => onAction("dismiss")}
      menu={
        isMenuOpen &&
        meetingChoices && (
          <MeetingChoices
            choices={meetingChoices}
            onChoose={({ calendarEventId }) => onAction("start", calendarEventId)}
          />
        )
      }
    >
      <SivoButton
        variant="ghost"
        size="sm"
        icon={IconDots}
        aria-label={menuName}
        aria-expanded={isMenuOpen}
        title={menuName}
        onClick={() => onAction("menu")}
        {...(meetingChoices ? { className: "min-w-0" } : { mode: "icon-only" })}
      >
        <span className="truncate">{menuName}</span>
      </SivoButton>
      {isMenuOpen ? (
        <PromptAnswer variant="secondary" onClick={() => onAction("mute_app")}>
          {t("actions.dontAskForApp", { app })}
        </PromptAnswer>
      ) : (
        <PromptAnswer variant="primary" onClick={() => onAction("start")}>
          {t("actions.start")}
        </PromptAnswer>
      )}
    </PromptCard>
  )
}

interface MeetingChoicesProps {
  /**
   * `calendarEventId` is the React key, so it has to be unique within the list.
   */
  readonly choices: readonly MeetingChoice[]
  /**
   * The dock passes on only the id, as the second argument of "start".
   */
  readonly onChoose: (choice: MeetingChoice) => void
}

/** Each is an answer: that is the meeting to record. */
function MeetingChoices({ choices, onChoose }: MeetingChoicesProps) {
  const t = useTranslations("recorder.prompt")
  return (
    <div className="my-1 grid min-h-0 gap-1 overflow-y-auto">
      {choices.map((choice) => (
        <PromptAnswer
          key={choice.calendarEventId}
          variant="secondary"
          onClick={() => onChoose(choice)}
        >
          {choice.title || t("untitled")}
        </PromptAnswer>
      ))}
    </div>
  )
}
