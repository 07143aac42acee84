import { useMemo, useState, type RefObject } from "react"
import type { ChatMessage, TaskCallbackAnswer } from "#shared/records/chat/index.ts"
import { CallbackAnswerSchema, type CallbackAnswer } from "#shared/service/code/callbacks.ts"
import type { ChunkOf } from "#shared/service/code/chunks.ts"
import { logFailure } from "../../base/telemetry/index.ts"
import { getPendingQuestion, PendingQuestions, type AnswerTaker } from "../../talk/asking/index.ts"
import { TalkHostContext, type TalkHost } from "../../talk/host/index.ts"
import type { SessionMessage } from "../session-records/index.ts"
import type { RequestAnswers } from "./PendingRequest.tsx"
import { resolveTypedAnswers, withOwnDescriptions } from "./questionOptions.ts"
import { useTrackRequestAnswer, type RequestPlace } from "./useTrackRequestAnswer.ts"

interface SessionQuestionsProps {
  readonly message: Pick<SessionMessage, "sessionId" | "id" | "turn" | "contentChunks">
  readonly place: RequestPlace
  readonly taker: RefObject<AnswerTaker | null>
  /**
   * A rejection means that the answers did not arrive. The resolved value is not used.
   */
  readonly onRespond: (response: { readonly result: RequestAnswers }) => Promise<unknown>
}

/** Questions of an agent, with the same card as those of a chat. */
export function SessionQuestions({ message, place, taker, onRespond }: SessionQuestionsProps) {
  const { sessionId, id, turn, contentChunks } = message
  // Depends on the fields and not on the message, so a new message object with the same fields
  // does not rebuild the chat message.
  const waiting = useMemo(
    () => toTalkMessage({ sessionId, id, turn, contentChunks }),
    [sessionId, id, turn, contentChunks]
  )
  const host = useTalkHostOfSession(waiting, place, onRespond)
  // With no question pending nothing is rendered, though the hooks above have run, as React needs
  // the same hooks in each render.
  const pending = getPendingQuestion(waiting)
  return (
    pending && (
      <TalkHostContext value={host}>
        <PendingQuestions
          message={waiting}
          pending={pending}
          refusal={null}
          isTemporary={false}
          mayAskAgain
          taker={taker}
        />
      </TalkHostContext>
    )
  )
}

function useTalkHostOfSession(
  message: ChatMessage,
  place: RequestPlace,
  onRespond: SessionQuestionsProps["onRespond"]
): TalkHost {
  const track = useTrackRequestAnswer(place)
  const [error, setError] = useState<TalkHost["error"]>(null)
  return {
    chatId: null,
    messages: [message],
    // The turn goes on, but the message that asks is complete.
    isGenerating: false,
    isReadOnly: false,
    error,
    conversation: {
      messages: [message],
      // Nothing changes behind this host's back: its state is fixed, and new messages come in as
      // props. So there is nothing to subscribe to, take over or refresh.
      subscribe: () => () => {},
      getState: () => ({ isGenerating: false }),
      hasUnsentAnswers: error !== null,
      // Clearing the error also makes hasUnsentAnswers false, since that is derived from it.
      forgetUnsentAnswers: () => setError(null),
      isTurnSettledByStream: () => true,
      takeOver: async () => {},
      refreshMessages: async () => {},
      // Resolves to true when the answers were accepted and to false when sending failed. The old
      // error is cleared first, so a new attempt does not start out marked as failed.
      async onTaskCallbackResume(_message, results) {
        setError(null)
        const answers = results.map((answer) => toAnswer(answer, message))
        // Submission is tracked before sending and the outcome after it, so a failed attempt is
        // counted as submitted, too.
        for (const [, answer] of answers) track.trackQuestionSubmitted(...describeAnswer(answer))
        try {
          await onRespond({ result: answers })
          for (const [id] of answers) track.trackDone("user_input", id)
          return true
        } catch (failure) {
          for (const [id] of answers) track.trackDone("user_input", id, failure)
          logFailure("Failed to answer questions of the agent", { error: failure })
          // Being offline is told apart at the moment of failure. Any other cause is reported as
          // unknown.
          setError({ category: navigator.onLine ? "unknown" : "offline" })
          return false
        }
      }
    }
  }
}

function toAnswer(
  { callbackId, result }: TaskCallbackAnswer,
  { contentChunks }: Pick<ChatMessage, "contentChunks">
) {
  // The spread comes last, so a result that says canceled itself overrides the default. Parsing
  // throws on a result that fits no form of answer.
  const answer = CallbackAnswerSchema.parse({ canceled: false, ...(result as object) })
  const callback = contentChunks?.find(
    (chunk) => chunk.type === "task_callback" && chunk.callbackId === callbackId
  )
  // The callback is passed along because the typed answers are resolved against the questions it
  // asked.
  return [callbackId, resolveTypedAnswers(answer, callback as ChunkOf<"task_callback">)] as const
}

/**
 * One answer without a selected option makes the whole set "typed": two picked and one written
 * give "typed" and 3. An answer without a list counts as "option" with 0, because every() holds
 * for an empty list.
 */
function describeAnswer(answer: CallbackAnswer): [answerType: string, questionCount: number] {
  const answers = "answers" in answer ? answer.answers : []
  return [answers.every(({ selected }) => selected) ? "option" : "typed", answers.length]
}

/** As parts of a conversation know messages. */
const toTalkMessage = ({
  sessionId,
  id,
  turn,
  contentChunks
}: SessionQuestionsProps["message"]): ChatMessage => ({
  id,
  version: 0,
  versionCount: 1,
  prevVersion: null,
  nextVersion: null,
  chatId: sessionId,
  parentId: null,
  parentVersion: null,
  turn,
  role: "assistant",
  status: "active",
  generationStatus: "success",
  createdAt: new Date(0),
  createdById: null,
  content: null,
  contentChunks: contentChunks
    .filter((chunk) => chunk.type === "task_callback")
    .map(withOwnDescriptions),
  files: [],
  model: null,
  agentId: null,
  agentsApiAgentId: null,
  reaction: "neutral",
  moderationCategory: null,
  memories: null,
  references: null,
  visibility: "private",
  isAcceleratedAnswer: false,
  followups: [],
  quotedContent: null
})
