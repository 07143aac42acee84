/*
 * Draws questions in the order given, each with its answer in a bubble below. A pair without an
 * answer, or with an empty one, shows the question alone, so the list also works while nobody has
 * answered.
 */
import { MessageQuotedContent } from "../user-message/MessageQuotedContent.tsx"
import { MessageUserBubble } from "../user-message/MessageUserBubble.tsx"
import type { QuestionAnswer } from "./readQuestionAnswers.ts"

export function QuestionAnswerList({ pairs }: { readonly pairs: readonly QuestionAnswer[] }) {
  return (
    <div className="flex flex-col gap-3">
      {pairs.map(({ question, answer }, index) => (
        // One question may be asked twice.
        // oxlint-disable-next-line react/no-array-index-key
        <div key={index} className="flex flex-col items-end gap-1.5">
          <MessageQuotedContent quotedContent={question} />
          {answer && (
            <MessageUserBubble className="whitespace-pre-wrap">{answer}</MessageUserBubble>
          )}
        </div>
      ))}
    </div>
  )
}
