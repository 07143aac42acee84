/*
 * Asks for the connectors that an answer needs and resumes the answer once all is decided. The
 * user's choices live in kept, under a key for the question, and ConnectorRequests turns them into
 * rows and, when nothing is left to decide, a resumeResult. ResumeWhenDecided sends that result
 * without a further press. A failed send blocks the next one until the user chooses again or tries
 * again. A question that is no longer pending, or a read-only chat, shows ConnectorsOutcome
 * instead.
 */
import { useQuery } from "@tanstack/react-query"
import { useEffect } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { ChunkOf } from "#shared/records/chat/index.ts"
import { toTitleCase } from "#shared/records/connectors/toTitleCase.ts"
import { IconPlug, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useFormatter, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { captureException, track } from "../../../base/telemetry/index.ts"
import {
  ConnectorRequests,
  getLocalizedConnectorName,
  type ConnectorRequestChoices,
  type ConnectorRequestsState
} from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { useMessageContext } from "../../message-model/index.ts"
import { PartCard } from "../../message-parts/index.ts"
import { createKeptChoices } from "../createKeptChoices.ts"
import { EnableConnectorCard } from "./EnableConnectorCard.tsx"
import {
  readEnableConnectorInput,
  readEnableConnectorResult
} from "./readEnableConnectorCallback.ts"
import { useTaskCallbackResume } from "./useTaskCallbackResume.ts"

interface Choices extends ConnectorRequestChoices {
  readonly hasSubmittedResume: boolean
  /** Nothing goes out by itself again until the user has done something. */
  readonly hasFailedResume: boolean
}

/**
 * Held at module level, outside the component; a question without choices starts from these
 * values.
 */
const kept = createKeptChoices<Choices>({
  skippedIds: [],
  startedIds: [],
  succeededIds: [],
  hasSubmittedResume: false,
  hasFailedResume: false
})

interface EnableConnectorBlockProps {
  readonly part: ChunkOf<"task_callback">
}

/** An answer needs connectors. It goes on once each is connected or skipped. */
export function EnableConnectorBlock({ part }: EnableConnectorBlockProps) {
  const { callbackId, callbackName, input, result } = part
  const place = useMessageContext()
  // The message's id and version are in the key, so another version of the same message has
  // choices of its own. JSON keeps the parts apart, where plain joining would make "a1" and "2"
  // the same as "a" and "12".
  const question = JSON.stringify([place?.id, place?.version, callbackId])
  const choices = kept.useChoices(question)
  const { requestedConnectorIds, reason, mode } = readEnableConnectorInput(input)
  const { isGenerating, isOffline, isReadOnly, onTaskCallbackResume, forgetUnsentAnswers } =
    useTaskCallbackResume()
  // Every hook of this component has to stay above this return, since a question can be resolved
  // between two renders.
  if (result.status !== "pending" || isReadOnly) return <ConnectorsOutcome part={part} />

  // The change is worked out from what is kept now, not from this render's choices. Skipping "b"
  // after "a" gives ["a", "b"]. hasFailedResume comes last so that each choice lifts the block on
  // sending.
  const choose = (change: (choices: ConnectorRequestChoices) => Partial<Choices>): void => {
    forgetUnsentAnswers()
    kept.change(question, { ...change(kept.get(question)), hasFailedResume: false })
  }
  const resume = async (result: object): Promise<void> => {
    // The mark is set before the await, so a second call during sending ends here.
    if (kept.get(question).hasSubmittedResume) return
    kept.change(question, { hasSubmittedResume: true, hasFailedResume: false })
    let isTaken = false
    try {
      isTaken = await onTaskCallbackResume({ callbackId, callbackName, result })
    } finally {
      // Success drops the choices, as the part's result takes over. False and a thrown error both
      // set hasFailedResume; without it the same result would not be offered for sending again.
      if (isTaken) kept.drop(question)
      else kept.change(question, { hasSubmittedResume: false, hasFailedResume: true })
    }
  }
  const troubleOf = ({ hasFailedToLoad }: ConnectorRequestsState) => {
    // A list that failed to load comes before a failed send, and onTryAgain decides in the same
    // order.
    if (hasFailedToLoad) return "connectors_not_loaded"
    if (!choices.hasFailedResume) return null
    return isOffline ? "offline" : "not_sent"
  }
  return (
    <ConnectorRequests
      requestedConnectorIds={requestedConnectorIds}
      mode={mode}
      choices={choices}
      onChoose={choose}
    >
      {(state) => (
        <>
          <ResumeWhenDecided
            result={isGenerating || choices.hasFailedResume ? null : state.resumeResult}
            onResume={resume}
          />
          <EnableConnectorCard
            connectors={state.connectors}
            reason={reason}
            mode={mode}
            trouble={troubleOf(state)}
            onConnect={(id) => {
              if (mode === "reconnect") {
                track(TrackingEventName.OSKA_GITHUB_SSO_RECONNECT_CLICKED, {
                  source: "ask_enable_connector_reconnect"
                })
              }
              state.connect(id)
            }}
            onSkip={(id) => choose(({ skippedIds }) => ({ skippedIds: [...skippedIds, id] }))}
            onTryAgain={() => {
              // Clearing the flag is enough to send again: the result passed to ResumeWhenDecided
              // goes from null back to an object, and its effect runs.
              if (state.hasFailedToLoad) state.loadAgain()
              else kept.change(question, { hasFailedResume: false })
            }}
          />
        </>
      )}
    </ConnectorRequests>
  )
}

interface ResumeWhenDecidedProps {
  readonly result: object | null
  readonly onResume: (result: object) => Promise<void>
}

function ResumeWhenDecided({ result, onResume }: ResumeWhenDecidedProps) {
  const isDecided = result !== null
  const resume = useSivoStableCallback(() => {
    if (result) onResume(result).catch(captureException)
  })
  // The effect depends on whether there is a result, not on the object, so a new but equal object
  // in a later render doesn't send twice. Only the step from null to a result does, or a result
  // that is there on mount.
  useEffect(() => {
    if (isDecided) resume()
  }, [isDecided, resume])
  return null
}

/** By what an answer has asked for. Words stand for a connector that is gone. */
function useConnectorNames(): (id: string) => string {
  const locale = useLocale()
  // For a minute the list counts as fresh, so further outcome cards take it from the cache.
  const { data, isPending } = useQuery(
    procedureUtils.integrations.listForChat.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  return (id) => {
    // An answer may have asked by id or by name, so both are compared.
    const connector = data?.items.find((item) => item.id === id || item.name === id)
    if (connector) return getLocalizedConnectorName(connector, locale)
    // An id says nothing to anybody, not even for a moment.
    return isPending ? "" : toTitleCase(id)
  }
}

/** What has become of the question. */
function ConnectorsOutcome({ part: { input, result } }: EnableConnectorBlockProps) {
  const t = useTranslations("Chat.callback_cards.enable_connector.status")
  const format = useFormatter()
  const nameOf = useConnectorNames()
  // An empty list draws no card, so an answer with nothing skipped shows only the connected ones.
  const card = (ids: readonly string[], detail: string) =>
    ids.length > 0 && (
      <PartCard icon={IconPlug} title={format.list(ids.map(nameOf))} detail={detail} />
    )
  const { requestedConnectorIds } = readEnableConnectorInput(input)
  if (result.status !== "submitted") return card(requestedConnectorIds, t(result.status))
  const told = readEnableConnectorResult(result.value)
  // A submitted value that can't be read says nothing about single connectors, so all requested
  // ones stand together under "error".
  if (!told) return card(requestedConnectorIds, t("error"))
  return (
    <>
      {card(told.connectedConnectorIds, t("connected"))}
      {card(told.deniedConnectorIds, t("skipped"))}
    </>
  )
}
