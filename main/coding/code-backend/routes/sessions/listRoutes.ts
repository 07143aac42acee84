import { tracked } from "@trpc/server"
import { comparePinnedSessions } from "#shared/service/code/comparePinnedSessions.ts"
import type { sessionListRoutes } from "#shared/service/code/routes/sessionLists.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { nobodyElse } from "../../../../service/code-cloud-cache/index.ts"
import type { CodeRequestContext } from "../../contract/CodeRequestContext.ts"
import type { CodeImplementation } from "../../contract/implementCodeContract.ts"
import { localCodeUnavailable } from "../../errors/refusals.ts"
import { reportLocalSessionList } from "../../merging/FirstLocalSessionList.ts"
import type { PagedSource, PageQuery } from "../../merging/mergedLists.ts"
import type { LocalAnswers } from "../LocalAnswers.ts"
import { findLocalProject, isLocalOnlyProject } from "../localProjects.ts"
import {
  emptyWhenProjectUnlinked,
  mergeCounts,
  readSessionSources,
  type SourceName
} from "../readSessionSources.ts"
import type { SessionSources } from "../sessionSources.ts"
import { unlessLocalIsAway } from "../unlessLocalIsAway.ts"
import { heldRoutes } from "./heldRoutes.ts"
import { createMergedSessionList, type SessionPage } from "./mergedSessionLists.ts"

/** The latest active first. */
const compareByActivity = (left: CodeSession, right: CodeSession): number =>
  right.bumpedAt.localeCompare(left.bumpedAt) || right.id.localeCompare(left.id)

const noSessions: SessionPage = { items: [], nextCursor: null }

/** What lists show of sessions, and what is read of one. */
export function createSessionListRoutes(
  sources: SessionSources,
  localAnswers: LocalAnswers
): CodeImplementation<typeof sessionListRoutes> {
  const { held } = heldRoutes(sources)
  const byActivity = createMergedSessionList("sessions.list", {
    compare: compareByActivity,
    pinnedTree: false
  })
  const pinned = createMergedSessionList("sessions.listPinned", {
    compare: comparePinnedSessions,
    pinnedTree: true
  })

  const remembering = async (page: SessionPage | Promise<SessionPage>): Promise<SessionPage> => {
    const answer = await page
    for (const session of answer.items) sources.remember(session)
    return answer
  }

  const findProject = (ctx: CodeRequestContext, projectId: string) => {
    const running = ctx.localCodeProvider.getRunningBackend()
    return findLocalProject(running && localAnswers.projectsOf(running), projectId)
  }

  return {
    async list({ callCloud, ctx, input }) {
      // Agents work in the cloud.
      if (input.agentName !== undefined) return remembering(callCloud())
      const startedAt = performance.now()
      const appServerStarting = ctx.localCodeProvider.getRunningBackend() === null
      const local = await sources.localSessionsOrNull(ctx)
      if (!local && !byActivity.knows(input.cursor)) {
        return remembering(unlessLocalIsAway(ctx, () => callCloud(undefined, nobodyElse())))
      }
      const project =
        input.projectId === undefined ? undefined : await findProject(ctx, input.projectId)
      const isHere = isLocalOnlyProject(project)
      const listLocal = async (page: object): Promise<SessionPage> => {
        if (!local) throw localCodeUnavailable()
        const question = { ...input, ...page }
        const read = () => local.list(question)
        const answer = await localAnswers.read("sessions.list", question, read, !isHere)
        const durationMs = performance.now() - startedAt
        const localSessionCount = answer.items.length
        reportLocalSessionList({ localSessionCount, appServerStarting, durationMs })
        return answer
      }
      if (local && isHere) return remembering(listLocal({}))
      const both = fromBoth(
        (page, others) => callCloud({ ...input, ...page }, others),
        (page) => emptyWhenProjectUnlinked(noSessions, () => listLocal(page))
      )
      return remembering(
        readSessionSources(ctx, "sessions.list", (onPartialFailure) =>
          byActivity.read({ ...input, sources: both, onPartialFailure })
        )
      )
    },

    async listPinned({ callCloud, ctx, input }) {
      const local = await sources.localSessionsOrNull(ctx)
      if (!local && !pinned.knows(input.cursor)) {
        return remembering(callCloud(undefined, nobodyElse()))
      }
      const both = fromBoth(callCloud, async (page) => {
        if (!local) throw localCodeUnavailable()
        const read = () => local.listPinned(page)
        return localAnswers.read("sessions.listPinned", page, read, true)
      })
      return remembering(
        readSessionSources(ctx, "sessions.listPinned", (onPartialFailure) =>
          pinned.read({ ...input, sources: both, onPartialFailure })
        )
      )
    },

    async count({ callCloud, ctx, input }) {
      const local = await sources.localSessionsOrNull(ctx)
      if (!local) return unlessLocalIsAway(ctx, () => callCloud(undefined, nobodyElse()))
      const isHere = isLocalOnlyProject(await findProject(ctx, input.projectId))
      const hasSome = Promise.withResolvers<void>()
      const inCloud = isHere ? null : callCloud(input, hasSome.promise)
      const read = () => local.count(input)
      const readHere = () => localAnswers.read("sessions.count", input, read, !isHere)
      const here = {
        source: "local",
        async count() {
          const { count } = await emptyWhenProjectUnlinked({ count: 0 }, readHere)
          if (count > 0) hasSome.resolve()
          // None is an answer only beside the cloud's, as with lists.
          else await inCloud
          return count
        }
      } as const
      const cloud = inCloud && {
        source: "cloud" as const,
        count: async () => (await inCloud).count
      }
      const count = await readSessionSources(ctx, "sessions.count", (onPartialFailure) =>
        mergeCounts({ onPartialFailure, sources: cloud ? [cloud, here] : [here] })
      )
      return { count }
    },

    async byId({ callCloud, ctx, input }) {
      const target = await sources.target(ctx, input.id)
      if (target.type === "local" && target.session) return target.session
      const session = await (target.type === "cloud" ? callCloud() : target.localCode.byId(input))
      sources.remember(session)
      return session
    },

    async listSubagents({ callCloud, ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      const answer = await (target.type === "cloud"
        ? callCloud()
        : target.localCode.listSubagents(input))
      for (const session of answer.subagents) sources.remember(session)
      return answer
    },

    messages: held("messages"),
    resolveMessageResources: held("resolveMessageResources"),
    hasEarlierConversation: held("hasEarlierConversation"),

    async readFileSystem({ callCloud, ctx, input }) {
      const { type } = await sources.target(ctx, input.sessionId)
      return type === "cloud" ? callCloud() : null
    },

    async *events({ callCloud, ctx, input }) {
      const target = await sources.target(ctx, input.sessionId)
      if (target.type === "cloud") {
        yield* callCloud()
        return
      }
      for await (const { id, data } of target.localCode.subscribe(input, ctx.signal)) {
        yield tracked(id, data)
      }
    }
  }
}

type ReadPage = (page: Omit<PageQuery, "others">, others: Promise<unknown>) => Promise<SessionPage>

/** Alone, an empty page of this machine says nothing: there may be sessions in a cloud that is away. */
function fromBoth(readCloud: ReadPage, readLocal: ReadPage): readonly PagedSource<CodeSession>[] {
  let cloudPage: Promise<unknown> = Promise.resolve()
  return [
    source("cloud", (page, others) => {
      const answer = readCloud(page, others)
      cloudPage = answer
      return answer
    }),
    source("local", async (page, others) => {
      const answer = await readLocal(page, others)
      if (answer.items.length === 0) await cloudPage
      return answer
    })
  ]
}

const source = (name: SourceName, query: ReadPage): PagedSource<CodeSession> => ({
  source: name,
  query: async ({ others, ...page }) => query(page, others)
})
