import { randomUUID } from "node:crypto"
import type { SendRequest } from "#shared/records/chat/index.ts"
import type { ExecutionReason, TaskExecution } from "#shared/records/scheduled-tasks/taskRecord.ts"
import type { Clock } from "../base/Clock.ts"
import { Chats, type ChatStops } from "../chats/Chats.ts"
import { ConnectorTools, type ConnectorUse } from "../connectors/ConnectorTools.ts"
import type { Account } from "../people/Account.ts"
import { beginAnswer } from "../replies/beginAnswer.ts"
import { ConnectorAnswers } from "../replies/ConnectorAnswers.ts"
import { firstMessagesOf } from "../replies/firstMessages.ts"
import type { Replies } from "../replies/Replies.ts"
import { describeAnswer } from "./describeAnswer.ts"
import type { StoredExecution, StoredTask } from "./StoredTask.ts"
import type { TaskStore } from "./TaskStore.ts"
import { findLastRun, findNextRun } from "./taskTimes.ts"

/** So long a run waits until somebody has time for it. */
const queueMs = 1500
/** What was due before that is told as if the service had been there. */
const lateMs = 60_000
/** The clock may be set, and the machine may sleep. */
const longestWaitMs = 30_000

export interface TaskRunsOptions {
  readonly account: Account
  readonly store: TaskStore
  readonly clock: Clock
  /** Whoever reads a chat hears there what its run does. */
  readonly stops: ChatStops
  readonly openReplies: (account: Account, chats: Chats, clock: Clock) => Replies
  readonly timesLonger?: () => number
}

/** Runs one person's tasks when their time comes. */
export class TaskRuns {
  readonly #options: TaskRunsOptions
  readonly #store: TaskStore
  readonly #clock: Clock
  /** By execution. */
  readonly #underWay = new Map<string, Promise<void>>()

  constructor(options: TaskRunsOptions) {
    this.#options = options
    this.#store = options.store
    this.#clock = options.clock
  }

  /** From now on, as long as the service is there. */
  follow = (): void => {
    this.runDue()
    const now = this.#clock.now()
    const next = this.#store
      .all()
      .reduce(
        (soonest, { schedule }) => Math.min(soonest, findNextRun(schedule, now) ?? Infinity),
        now + longestWaitMs
      )
    setTimeout(this.follow, next - now).unref()
  }

  /** What has come due since the last time, each task once however often it was. */
  runDue(): void {
    const now = this.#clock.now()
    for (const task of this.#store.all()) {
      // The service may have ended before the run had a chat.
      for (const execution of this.#store.executionsOf(task.id)) {
        if (execution.status === "queued") this.#begin(task, execution)
      }
      const due = task.isPaused ? null : findLastRun(task.schedule, task.checkedAt, now)
      if (due === null) continue
      this.#store.change(task.id, { checkedAt: now })
      this.run(task, due)
    }
  }

  /** As if the service had been there since then: each time that has come gives a run. */
  async runSince(time: number): Promise<void> {
    const now = this.#clock.now()
    for (const task of this.#store.all().filter(({ isPaused }) => !isPaused)) {
      let due = findNextRun(task.schedule, time)
      for (; due !== null && due <= now; due = findNextRun(task.schedule, due)) {
        await this.#underWay.get(this.run(task, due))
      }
    }
  }

  /** Gives the execution's id. */
  run(task: StoredTask, time = this.#clock.now()): string {
    const execution: StoredExecution = {
      id: randomUUID(),
      taskId: task.id,
      executedAt: new Date(time),
      chatId: null,
      status: "queued"
    }
    this.#store.addExecution(execution)
    this.#begin(task, execution)
    return execution.id
  }

  describe({ trouble, ...execution }: StoredExecution): TaskExecution {
    const { id, taskId, chatId, executedAt } = execution
    const common = { id, taskId, executedAt, productType: "work" } as const
    const chats = new Chats(this.#options.account, this.#clock.now, firstMessagesOf)
    if (chatId === null || !chats.has(chatId)) {
      const { status, reason } = execution
      return { ...common, chatId: null, status, ...(reason && { reason }) }
    }
    const conversation = chats.open(chatId)
    const answer = conversation.branch.find(({ role }) => role === "assistant")!
    const described = describeAnswer(conversation.message(answer))
    const outcome: Pick<TaskExecution, "status" | "reason"> =
      trouble && described.status === "succeeded"
        ? { status: "failed", reason: trouble }
        : described
    // The chat may be deleted one day, and the run still went as it did.
    if (outcome.status !== execution.status) {
      const { status, reason } = outcome
      this.#store.changeExecution(execution, { status, reason })
    }
    const { productType } = chats.find(chatId)
    return { ...common, chatId, productType, ...outcome }
  }

  #begin(task: StoredTask, execution: StoredExecution): void {
    if (this.#underWay.has(execution.id)) return
    const run = this.#run(task, execution)
      .catch((error: unknown) => {
        console.error(`The cloud failed: ${task.name}`, error)
        const reason = { type: "not_started" } as const
        this.#store.changeExecution(execution, { status: "failed", reason })
      })
      .finally(() => this.#underWay.delete(execution.id))
    this.#underWay.set(execution.id, run)
  }

  async #run(task: StoredTask, execution: StoredExecution): Promise<void> {
    const begunAt = this.#clock.now()
    const isLate = begunAt - execution.executedAt.getTime() > lateMs
    const { signal } = new AbortController()
    const { timesLonger = () => 1, stops, openReplies } = this.#options
    if (!isLate) await this.#clock.until(begunAt + queueMs * timesLonger(), signal)
    // Its chat is as old as the run.
    const ago = isLate ? begunAt - execution.executedAt.getTime() : 0
    const clock = { ...this.#clock, now: () => this.#clock.now() - ago }

    const account = this.#options.account.at(task.organizationId, task.workspaceId)
    const chats = new Chats(account, clock.now, firstMessagesOf, stops)
    const replies = openReplies(account, chats, clock)
    const { connectorAutoApproval } = task
    const tools = new ConnectorTools(
      account,
      (id) =>
        connectorAutoApproval.mode === "all" || connectorAutoApproval.connectorIds.includes(id)
    )
    const connectors = new ConnectorAnswers(chats, replies, tools)
    const request = toRequest(task, execution.id)
    const { parts, use } = await beginAnswer(request, signal, replies, connectors)
    const { value: first } = await parts.next()
    await parts.return()
    if (first?.type !== "bootstrap") throw new Error("A reply begins with the chat")
    const { id: chatId } = first.chat
    chats.change(chatId, {
      createdFromScheduledTaskId: task.id,
      foundTitle: { text: task.name, at: clock.now() }
    })
    const outcome = use?.state === "calling" ? use.outcome : undefined
    // By the service's clock a late answer is long over: nobody may look before the call is.
    if (isLate) await outcome
    const trouble = findTrouble(use)
    this.#store.changeExecution(execution, {
      chatId,
      status: "running",
      ...(trouble && { trouble })
    })
    await outcome
  }
}

function toRequest({ promptConfig, connectorAutoApproval }: StoredTask, id: string): SendRequest {
  const { message, libraries, projectId, modelConfig } = promptConfig
  const named = message.flatMap((chunk) =>
    chunk.type === "inline_tag" && chunk.subType === "connection" ? chunk.value : []
  )
  const allowed = connectorAutoApproval.mode === "all" ? [] : connectorAutoApproval.connectorIds
  return {
    mode: "append",
    requestId: id,
    chatId: null,
    productType: "work",
    projectId,
    after: null,
    message: { contentChunks: message, files: [] },
    agentId: null,
    agentsApiAgentId: null,
    features: [],
    integrations: [...new Set([...named, ...allowed])],
    libraries,
    ...(modelConfig && { modelConfig })
  }
}

/** The answer then says so and ends as any other. */
function findTrouble(use: ConnectorUse | undefined): ExecutionReason | undefined {
  if (use?.state !== "no answer" && use?.state !== "switched off") return undefined
  return { type: "connector_failed", connectorName: use.connector.displayName }
}
