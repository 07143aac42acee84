/*
 * Shows a project's question as a record: the outcome, when it was answered, the question and its
 * detail. The words of the outcome come from the caller, while the age is worked out here and
 * renewed each minute. Words that the user had drafted are looked up under the same owner as in
 * the card.
 */
import { useNow } from "../../../base/i18n/index.ts"
import { settledWhen, useInboxCopy } from "../../../parts/inbox/index.ts"
import { QuestionContextMarkdown } from "../../../talk/asking/index.ts"
import type { ProjectInboxItem } from "../../projects/index.ts"
import type { AskWrite } from "../cards/AskCardProps.ts"
import { KeptWords, RecordOutcome } from "../cards/AskRecord.tsx"
import type { OutcomeWords } from "../words/outcomes.ts"
import { draftOwnerOf, toQuestion } from "./ProjectAskCard.tsx"

export interface ProjectAskRecordProps {
  readonly ask: ProjectInboxItem
  readonly outcome: OutcomeWords
  readonly write: AskWrite | null
}

/** What was asked, who has answered, and what. */
export function ProjectAskRecord({ ask, outcome, write }: ProjectAskRecordProps) {
  const copy = useInboxCopy()
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { answer, question, detail } = ask
  // An answer that names nobody in `by` still shows its time but isn't marked as done. The kept
  // words are left out while the user's own answer is being sent or has arrived, since they would
  // repeat it.
  return (
    <div className="grid gap-4 px-hang text-ui-sm">
      <RecordOutcome isDone={answer !== null && answer.by !== null} words={outcome}>
        {answer && (
          <span className="text-muted"> · {settledWhen(Date.parse(answer.at), now, copy)}</span>
        )}
      </RecordOutcome>
      <p dir="auto" className="[text-align:-webkit-match-parent] font-medium wrap-anywhere">
        {question}
      </p>
      {detail && <QuestionContextMarkdown content={detail} className="max-h-none text-default" />}
      {/* Their own answer is on its way, or there. */}
      {write?.state !== "sending" && write?.state !== "sent" && (
        <KeptWords botId={draftOwnerOf(ask)} item={toQuestion(ask)} />
      )}
    </div>
  )
}
