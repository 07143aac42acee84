/*
 * Carries out tool calls on a person's computer for an answer that is still running, and writes
 * the outcome into the chat through Replies.writeOn. The work is a loop that keeps no plan of its
 * own: each step is found anew from the question, the shared folder and the calls already in the
 * stored message. A call therefore takes two rounds, one that writes it into the message and one
 * that sends it to the workspace and records its result. The loop ends with closing words, a wait
 * for approval, a stop or a failure.
 */
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import {
  isSameMessage,
  nameMessage,
  type ChatMessage,
  type ResumeRequest,
  type SendRequest
} from "#shared/records/chat/index.ts"
import { endOfBeats } from "../answers/Beat.ts"
import type { Clock } from "../base/Clock.ts"
import type { Chats, Stop } from "../chats/Chats.ts"
import type { BridgeLine } from "../workspace/BridgeLine.ts"
import { describeCall } from "../workspace/describeCall.ts"
import { readCalls, toToolAnswer } from "../workspace/readCalls.ts"
import { readWayToComputer, type WayToComputer } from "../workspace/readWayToComputer.ts"
import { findTaskPlace } from "../workspace/tasks/findTaskPlace.ts"
import { findNextStep, type WantedCall } from "../workspace/tasks/FolderTask.ts"
import { findFolderTask } from "../workspace/tasks/folderTasks.ts"
import { Workspace } from "../workspace/Workspace.ts"
import type { AnswerKey, Replies } from "./Replies.ts"

/** It connects before the request is sent, unless something is in its way. */
const COMPUTER_COMES_WITHIN_MS = 60_000

export interface ComputerAnswersOptions {
  readonly chats: Chats
  readonly replies: Replies
  readonly clock: Clock
  /** The way to the computer that waits for a request. */
  readonly lineOf: (requestId: string) => BridgeLine
}

/** Works on people's computers for answers that the scene of shared folders has left open. */
export class ComputerAnswers {
  readonly #options: ComputerAnswersOptions
  /** By answer. Requests come twice when a connection breaks. */
  readonly #underWay = new Set<string>()

  constructor(options: ComputerAnswersOptions) {
    this.#options = options
  }

  /**
   * Replies.findAnswer gives null until the message has been taken, so this has to come after
   * Replies.send.
   */
  forMessage(request: SendRequest): void {
    const way = readWayToComputer(request)
    const answer = this.#options.replies.findAnswer(request)
    if (way && answer) void this.#work(answer, way)
  }

  /** Goes on where the person was asked. */
  forResumption(request: ResumeRequest): void {
    const { chatId, messageId: id, messageVersion: version, callbackResults = [] } = request
    if (callbackResults.length > 0) {
      // Here the way may be null, unlike in forMessage. #work then throws inside its `try`, and
      // the person is told that the computer is out of reach.
      void this.#work({ chatId, id, version }, readWayToComputer(request))
    }
  }

  async #work(answer: AnswerKey, way: WayToComputer | null): Promise<void> {
    const name = nameMessage(answer)
    const isWanted = findFolderTask(this.#findQuestion(answer)) && this.#findSaidAt(answer) !== null
    // There is no await between this check and the `add`, so of two requests for the same answer
    // just one gets through.
    if (this.#underWay.has(name) || !isWanted) return
    this.#underWay.add(name)
    const { chats, replies, lineOf } = this.#options
    const stopped = new AbortController()
    const stop = ({ next }: Stop): void => {
      // Replies.writeOn emits a stop with `next` for what this class writes itself. Aborting on
      // that would end the work after its first step.
      if (!next) stopped.abort()
    }
    chats.stops.on(answer.chatId, stop)
    let workspace: Workspace | null = null
    try {
      if (way === null) throw new Error("The request names no computer")
      // The limit covers the opening of the workspace. The calls that follow are bounded here only
      // by the stop signal.
      workspace = await withTimeout(
        COMPUTER_COMES_WITHIN_MS,
        Workspace.open(lineOf(way.requestId), answer.chatId)
      )
      while (await this.#takeStep(answer, way, workspace, stopped.signal));
    } catch (error) {
      // After a stop the error is merely how the waiting ended, so nothing is said. If the answer
      // has ended in another way, writeOn finds it no longer running and writes nothing.
      if (!stopped.signal.aborted) {
        console.error("The computer of a chat is out of reach", error)
        replies.writeOn(answer, (writer) =>
          writer.say("I can't reach your computer any more. Ask me again in a moment.")
        )
      }
    } finally {
      // Runs after success, stop and failure alike. The name is released before the closing is
      // awaited, and the workspace is still null if it was not opened.
      chats.stops.off(answer.chatId, stop)
      this.#underWay.delete(name)
      await workspace?.close()
    }
  }

  /** False when the answer ends there, or waits for the person. */
  async #takeStep(
    answer: AnswerKey,
    way: WayToComputer,
    workspace: Workspace,
    signal: AbortSignal
  ): Promise<boolean> {
    const { replies } = this.#options
    // writeOn replaces what is still to be said, so writing earlier would cut the answer's own
    // words short.
    await this.#whenSaid(answer, signal)
    // Read after the wait, because the message may have changed meanwhile.
    const { step, openCallId: toolCallId } = this.#findStep(answer, way)
    if (typeof step === "string") {
      replies.writeOn(answer, (writer) => writer.say(step))
      return false
    }
    // The call is not in the message yet. Once it is written there, the next round finds it with
    // its ID and sends it.
    if (toolCallId === undefined) {
      replies.writeOn(answer, (writer) => {
        if (step.say !== undefined) writer.say(step.say)
        writer.callComputer({
          name: step.tool,
          working: step.working,
          arguments: describeCall(step)
        })
      })
      return true
    }
    const { tool, arguments: values } = step
    const outcome = await workspace.call({ toolCallId, tool, arguments: values }, signal)
    // The work ends here, and forResumption starts it again when the person's answer comes.
    if (outcome.type === "await_desktop_approval") {
      replies.writeOn(answer, (writer) => writer.awaitDesktopApproval(toolCallId))
      return false
    }
    const result = toToolAnswer(outcome.result)
    // A failed call keeps the label of work in progress instead of the one for done. The answer is
    // left open because the next round has to find it running to write on.
    replies.writeOn(answer, (writer) =>
      writer
        .endCall(
          toolCallId,
          result.isError ? step.working : step.done,
          { isError: result.isError, content: [{ type: "text", text: result.text }] },
          describeCall(step, result)
        )
        .leaveOpen()
    )
    return true
  }

  #findStep(
    answer: AnswerKey,
    way: WayToComputer
  ): { readonly step: WantedCall | string; readonly openCallId: string | undefined } {
    const question = this.#findQuestion(answer)
    const place = findTaskPlace(question, way)
    const { answers, openCallId } = readCalls(this.#findMessage(answer))
    // The `!` holds because #work goes on only if the same question has a folder task.
    const step = place
      ? findNextStep(findFolderTask(question)!, place, answers)
      : "Which folder do you mean? Share it with this chat, and ask me again."
    return { step, openCallId }
  }

  #findQuestion(answer: AnswerKey): string {
    const { parentId, parentVersion } = this.#findMessage(answer)
    if (parentId === null || parentVersion === null) return ""
    const question = { id: parentId, version: parentVersion }
    return this.#options.chats.open(answer.chatId).message(question).content ?? ""
  }

  #findMessage({ chatId, ...key }: AnswerKey): ChatMessage {
    return this.#options.chats.open(chatId).message(key)
  }

  /** When all is said that the answer had to say. Null when it isn't left open any more. */
  #findSaidAt({ chatId, ...key }: AnswerKey): number | null {
    const { running } = this.#options.chats.open(chatId)
    if (!running || !isSameMessage(running.key, key)) return null
    // The last beat is left out because Replies puts the writer's `giveUp` beats at the end, and
    // the work has to go on before the answer gives up. With a start at 10,000 and earlier beats
    // that end at 1,500, this gives 11,500.
    return running.startedAt + endOfBeats(running.beats.slice(0, -1))
  }

  async #whenSaid(answer: AnswerKey, signal: AbortSignal): Promise<void> {
    // Comes first so that a stop ends as an abort, not as the error below.
    signal.throwIfAborted()
    const saidAt = this.#findSaidAt(answer)
    if (saidAt === null) throw new Error("Somebody has ended the answer")
    await this.#options.clock.until(saidAt, signal)
  }
}
