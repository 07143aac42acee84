/*
 * Leads the app calls of one answer from the question of leave to results for the service, showing
 * one card at a time. The tools on offer right now decide the stage: a missing tool brings up the
 * card for a missing app, a tool that needs no leave is allowed without a card, and the others are
 * put to the user. Answers from either way end in `submitAnswers`, where `goOn` takes the calls in
 * order and sends their results together. While it runs, the running card replaces the others.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect, useState } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import {
  isToolOfQuorvelApp,
  type AppProvidedToolsApi
} from "../../../parts/app-provided-tools/index.ts"
import { appsCatalogRead } from "../../../parts/web-apps/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import {
  isWithoutConnection,
  ToolConfirmationCard,
  useActivePendingToolConfirmationChatInputInteraction,
  type PendingToolConfirmationItem,
  type ToolConfirmationAnswer
} from "../../asking/index.ts"
import { useChat } from "../../conversation/index.ts"
import { getToolCallDisplayName } from "../../steps/index.ts"
import { openWebApp } from "../openWebApps.ts"
import type { AppCall } from "./AppCall.ts"
import { MissingAppCard, RunningAppCard } from "./AppCallCards.tsx"
import { runAppCall, userSaidNo, userWentOn } from "./runAppCall.ts"
import { useAppCallRun } from "./useAppCallRun.ts"
import { useOfferedTools } from "./useOfferedTools.ts"

export interface AppCallsProps {
  /** Of all the calls together. */
  readonly id: string
  /**
   * At least one, as the running card takes its name from the first.
   */
  readonly calls: readonly AppCall[]
  /** That waits for them. */
  readonly message: ChatMessage
  /** Null where the chat may have no tools of apps. */
  readonly api: AppProvidedToolsApi | null
}

/** Asks for leave, runs the calls, and goes on with the answer, also when there is nothing to tell it. */
export function AppCalls({ id, calls, message, api }: AppCallsProps) {
  const { chatId, conversation, error, isGenerating, requestId } = useChat()
  const { data: entries = [] } = useQuery(appsCatalogRead(procedureUtils))
  const { tools, isSettled } = useOfferedTools(api)
  const { isRunning, stopWaiting, goOn } = useAppCallRun(message, calls)
  // Set only by going on from the card for a missing app.
  const [hasFailed, setFailed] = useState(false)

  const findApp = ({ name }: AppCall) => entries.find((entry) => isToolOfQuorvelApp(name, entry.id))
  // The catalog's title comes first, then the name of the tool's group; undefined while neither is
  // known.
  const nameApp = (call: AppCall) => findApp(call)?.title ?? tools.get(call.name)?.group
  // Only an explicit false spares the user the question, so a tool that is not in the list needs
  // leave.
  const needsLeave = ({ name }: AppCall): boolean =>
    // A call that another window has brought about may be running there.
    requestId === null || tools.get(name)?.tool.requiresConfirmation !== false
  const toItem = (call: AppCall): PendingToolConfirmationItem => ({
    id: call.callbackId,
    toolCall: {
      id: call.callbackId,
      name: call.name,
      displayName: getToolCallDisplayName(tools.get(call.name)?.tool.name ?? call.name),
      integrationName: nameApp(call),
      arguments: call.input,
      status: "pending"
    },
    queuedToolCallCount: 0,
    supportsFollowUpMessage: true
  })
  const interaction = {
    id,
    items: calls.map(toItem),
    submitAnswers: (answers: readonly ToolConfirmationAnswer[]) =>
      goOn((call, signal) => {
        // Takes for granted that each call has its answer by now.
        const { confirmation, reason } = answers.find((answer) => answer.id === call.callbackId)!
        if (confirmation === "deny") return userSaidNo(reason)
        // When true, `runAppCall` tells the API of the leave before it executes the call.
        const run = { call, chatId, signal, isAllowed: needsLeave(call) }
        // Nothing can run without an API, so even an allowed call ends as one that the user went
        // on without.
        return api ? runAppCall(api, run) : userWentOn
      })
  }
  const confirmation = useActivePendingToolConfirmationChatInputInteraction(
    interaction,
    message,
    isGenerating
  )

  const { held, currentItem, answer } = confirmation
  const current = calls.find(({ callbackId }) => callbackId === currentItem?.id)
  // One missing tool holds up all the calls, since their results are sent together.
  const missing = calls.find(({ name }) => !tools.has(name))
  const runsByItself = current !== undefined && !missing && !needsLeave(current)
  useEffect(() => {
    if (runsByItself) answer({ confirmation: "allow" })
  })

  // Comes first, because a tool can drop out of the list while its call runs, and the way to stop
  // waiting must stay.
  if (isRunning) {
    return <RunningAppCard app={nameApp(calls[0]!)} onGoOnWithout={stopWaiting} />
  }
  if (missing && held.status === "asking") {
    const entry = findApp(missing)
    // Stays empty until a second look, about a second after the first, has missed the tool too;
    // the app may still be loading.
    return (
      isSettled && (
        <MissingAppCard
          app={nameApp(missing)}
          hasFailed={hasFailed}
          onOpen={entry && api ? () => openWebApp(conversation.name, entry) : undefined}
          onGoOnWithout={() => void goOn(() => userWentOn).then((isTaken) => setFailed(!isTaken))}
        />
      )
    )
  }
  if (runsByItself) return null
  return (
    <ToolConfirmationCard
      {...confirmation}
      items={interaction.items}
      isOffline={isWithoutConnection(error)}
    />
  )
}
