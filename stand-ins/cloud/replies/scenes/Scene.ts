import type { CallToolResult } from "@modelcontextprotocol/client"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { OpenUiValues } from "#shared/records/generated-ui/OpenUiState.ts"
import type { PromptSuggestion } from "#shared/service/chat.ts"
import type { AnswerWriter } from "../../answers/AnswerWriter.ts"
import type { ServerCall } from "../../app-servers/AppServers.ts"
import type { CanvasComment } from "../../canvases/readCanvasComments.ts"
import type { Wishes } from "../../chats/wishes.ts"
import type { ConnectorUse } from "../../connectors/ConnectorTools.ts"
import type { KnowledgeChange, LearnedFile } from "../../knowledge/learn.ts"
import type { Passage } from "../../libraries/findPassages.ts"
import type { MeetingWords } from "../../meetings/readMeetingWords.ts"
import type { GivenAnswer } from "../takeCallbackAnswers.ts"

export interface Question {
  readonly text: string
  /** How many answers of the same scene the conversation already shows. */
  readonly earlier: number
  readonly wishes: Wishes
  /** What is known of who asks. Absent where nothing may be. */
  readonly memories?: readonly string[] | undefined
  /** What the question has changed in the asker's knowledge. Absent where nothing may be. */
  readonly learned?: readonly LearnedFile[] | undefined
  /** What apps have told since the last message. */
  readonly appContext?: readonly string[]
  /** What has been entered in interfaces of earlier answers since then. */
  readonly entered?: OpenUiValues
  /** Of apps on the asker's side, by the names that they are called by. */
  readonly appTools?: readonly string[]
  /** Of the calls that the scene wanted made, in their order. */
  readonly results?: readonly CallToolResult[]
  /** What the libraries that came with it say about it. */
  readonly passages?: readonly Passage[] | undefined
  /** Of the one that the chat is about. */
  readonly meeting?: MeetingWords | undefined
  /** The newest version of each document of the chat, with what people have made of it. */
  readonly canvases?: readonly CanvasRecord[]
  /** What the asker wants changed in them. */
  readonly canvasComments?: readonly CanvasComment[]
  /** The asker's computer waits for what the answer wants of it. */
  readonly hasComputer?: boolean
  /** What a connector has to do with it. */
  readonly connectorUse?: ConnectorUse | undefined
}

/** Something that the service knows how to answer. */
export interface Scene {
  readonly name: string
  /** Found in the questions that it answers. */
  readonly asksFor: RegExp
  /** Found in questions that go on with it, where it was answered last. */
  readonly goesOnWith?: RegExp
  /** What the chat is then called. */
  readonly title: string | ((question: string) => string)
  /** Offered to those who begin a chat. */
  readonly suggestion?: PromptSuggestion
  /** What the question wants remembered of who asks. */
  readonly remembers?: (question: string) => string | undefined
  /** What the question wants written into the asker's knowledge. */
  readonly learns?: (question: string) => readonly KnowledgeChange[]
  /** Calls of connected servers that are made before it answers. */
  readonly calls?: (question: string) => readonly ServerCall[]
  readonly answer: (answer: AnswerWriter, question: Question) => void
  /** What follows when the user has answered what the answer asked. */
  readonly goOn?: (
    answer: AnswerWriter,
    given: readonly GivenAnswer[],
    connectorUse?: ConnectorUse
  ) => void
}
