import type { InvalidateOptions, Query, QueryClient } from "@tanstack/react-query"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import {
  setEntry,
  setSessionArtifactsData,
  findSessionInCache,
  applySubagentChange,
  rerunArtifactsBatchesContaining,
  removeDeletedSessionFromCache,
  reconcileSessionInCache
} from "../../session-records/index.ts"
import { showFreshSession } from "./showFreshSession.ts"

/** Brings what the page knows of sessions up to date with what the service tells of. */
export function applyNotification(queryClient: QueryClient, notification: Notification): void {
  switch (notification.type) {
    case "session_created":
    case "session_updated":
      applySession(queryClient, notification.data)
      break
    case "session_deleted":
      removeDeletedSessionFromCache(queryClient, notification.data)
      break
    case "sessionArtifact_updated":
      applyArtifact(queryClient, notification.data)
      break
    case "sessionSubscription_updated": {
      const { sessionId, available, subscriptions } = notification.data
      const queryKey = codeTrpcKeys.sessions.listSubscriptions.queryKey({ sessionId })
      setEntry(queryClient, queryKey, (known) => known && { available, subscriptions })
      break
    }
    case "session_states_changed":
      readSessionListsAgain(queryClient)
      break
    case "source_changed":
      dropFirstAnswers(queryClient)
      readSessionListsAgain(queryClient)
      readPlacesAgain(queryClient, notification.data)
      break
    case "import_finished":
      readSessionListsAgain(queryClient)
      void queryClient.invalidateQueries(codeTrpcKeys.projects.list.pathFilter())
  }
}

/** For when the page has missed what happened. */
export function readSessionListsAgain(queryClient: QueryClient, options?: InvalidateOptions): void {
  const { count, list, listPinned } = codeTrpcKeys.sessions
  for (const { pathFilter } of [count, list, listPinned]) {
    void queryClient.invalidateQueries(pathFilter(), options)
  }
}

/**
 * A list that is being read for the first time may still be answered without the source that has just come
 * back, and nobody would ask again.
 */
function dropFirstAnswers(queryClient: QueryClient): void {
  const { projects, sessions } = codeTrpcKeys
  for (const { pathFilter } of [
    projects.list,
    sessions.list,
    sessions.listPinned,
    sessions.count
  ]) {
    void queryClient.cancelQueries({ ...pathFilter(), predicate: isFirstRead })
  }
}

const isFirstRead = ({ state }: Query): boolean => state.data === undefined

/**
 * Answers about projects, and about what sessions run on, may have been given without a runtime that was
 * slow to start. What the cloud was needed for has failed.
 */
function readPlacesAgain(
  queryClient: QueryClient,
  { source, isReachable }: Extract<Notification, { type: "source_changed" }>["data"]
): void {
  const { hosts, projects, sessionConfig } = codeTrpcKeys
  void queryClient.invalidateQueries(projects.list.pathFilter())
  if (!isReachable) return
  for (const { pathFilter } of [hosts, projects, sessionConfig]) {
    const predicate = ({ state }: Query): boolean => source === "local" || state.status === "error"
    void queryClient.invalidateQueries({ ...pathFilter(), predicate })
  }
}

function applySession(queryClient: QueryClient, session: CodeSession): void {
  const { lineage, status, waitKind } = session
  if (!lineage) {
    showFreshSession(queryClient, session)
    return
  }
  // A subagent stands in no list, and its parent speaks for it.
  const isWaiting = status === "blocked" && (waitKind === "approval" || waitKind === "question")
  applySubagentChange(queryClient, lineage.parentSessionId, isWaiting)
  if (findSessionInCache(queryClient, session.id)) reconcileSessionInCache(queryClient, session)
}

function applyArtifact(queryClient: QueryClient, artifact: SessionArtifact): void {
  const { id, sessionId } = artifact
  setSessionArtifactsData(queryClient, { sessionId }, (known) => {
    if (!known) return known
    const place = known.artifacts.findIndex((other) => other.id === id)
    const artifacts =
      place === -1 ? [...known.artifacts, artifact] : known.artifacts.with(place, artifact)
    return { ...known, artifacts }
  })
  void rerunArtifactsBatchesContaining(queryClient, sessionId)
}
