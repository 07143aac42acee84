/*
 * Shows a question put to the members of a project with the card that bots' questions use. The
 * outer component loads the draft and mounts the inner one when it is there; the inner one turns
 * the ask into a question item and gives it, the write and the draft to the shared controls.
 * `draftOwnerOf` and `toQuestion` are also used by the record, which must find the same draft
 * under the same names.
 */
import { useMemo } from "react"
import type { InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { NotificationMessage, PaneLoading } from "../../../parts/inbox/index.ts"
import { formatAgePhrase, useDatesCopy } from "../../../parts/schedules/index.ts"
import type { AnswerDraft } from "../../../talk/asking/index.ts"
import type { ProjectInboxItem } from "../../projects/index.ts"
import type { AskAnswer, AskWrite } from "../cards/AskCardProps.ts"
import { useAskDraft, type AskDraft } from "../cards/askDraft.ts"
import { AskTrouble } from "../cards/AskTrouble.tsx"
import type { Choice } from "../cards/question/ChoiceList.tsx"
import { QuestionCard } from "../cards/question/QuestionCard.tsx"
import { useAskControls } from "../cards/useAskControls.ts"

export interface ProjectAskCardProps {
  readonly ask: ProjectInboxItem
  readonly projectName: string
  readonly askerName: string
  readonly write: AskWrite | null
  /** True once the service has it. */
  readonly onAnswer: (answer: AskAnswer) => Promise<boolean>
}

/** A question to all who work on a project. */
export function ProjectAskCard(props: ProjectAskCardProps) {
  const drafts = useAskDraft(draftOwnerOf(props.ask), props.ask.id)
  // Kept as two components so that the controls don't start before the draft is loaded.
  return drafts.isLoaded ? <LoadedCard {...props} drafts={drafts} /> : <PaneLoading />
}

/**
 * Stands where a bot's id would, so the project "p1" keeps its drafts under "project p1".
 */
export const draftOwnerOf = ({ projectId }: Pick<ProjectInboxItem, "projectId">): string =>
  `project ${projectId}`

interface LoadedCardProps extends ProjectAskCardProps {
  readonly drafts: AnswerDraft<AskDraft>
}

function LoadedCard({ ask, projectName, askerName, write, onAnswer, drafts }: LoadedCardProps) {
  const t = useTranslations("Bots.project_asks")
  const dates = useDatesCopy()
  // Read again each minute, so the age in the heading moves on while the card is open.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  // Keeps the same item through those renders as long as the ask is the same.
  const item = useMemo(() => toQuestion(ask), [ask])
  const controls = useAskControls({ item, write, onAnswer }, drafts)
  return (
    <>
      <div className="mb-2 grid gap-1 px-hang text-ui-sm">
        <NotificationMessage>
          {t("asked", { who: askerName, when: formatAgePhrase(item.createdAt, now, dates) })}
        </NotificationMessage>
        <AskTrouble write={write} />
      </div>
      <QuestionCard {...controls} ask={{ item }} />
      <p dir="auto" className="px-hang text-ui-xs wrap-anywhere text-subtle">
        {t("asked_by_all", { project: projectName })}
      </p>
    </>
  )
}

/** The same card takes the answer as for a question of the user's own bots. */
export function toQuestion(ask: ProjectInboxItem): InboxItemOf<"question"> {
  const choices: Choice[] = ask.choices.map(({ label, recommended }) => ({ label, recommended }))
  // Any status other than "waiting" counts as answered. The question "Ship it?" with the detail
  // "On Friday" becomes two lines; with no detail there is no trailing line break. Dates arrive as
  // text and become milliseconds.
  return {
    kind: "question",
    inboxItemId: ask.id,
    status: ask.status === "waiting" ? "open" : "answered",
    createdAt: Date.parse(ask.createdAt),
    question: [ask.question, ask.detail].filter(Boolean).join("\n"),
    choices,
    allowText: ask.allowText,
    answer: ask.answer && { choice: ask.answer.choiceId, text: ask.answer.text }
  }
}
