/*
 * Answers what is read about sessions: lists and counts, messages and what they refer to, files,
 * and the stream of events. Stored sessions are first turned into the form that pages see, as of
 * now, and the filters work on that form. The lists and the count leave subagents out, while
 * `listSubagents` picks them from the unfiltered sessions. Messages and files both come from the
 * state that `turns` holds.
 */
import { comparePinnedSessions } from "#shared/service/code/comparePinnedSessions.ts"
import type { ResolvedResource } from "#shared/service/code/content.ts"
import { groupSessions, isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { CodeSessionState } from "#shared/service/code/messages.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { ToolWorkSchema } from "#shared/service/code/toolWork.ts"
import { readPath } from "../../files/StoredFiles.ts"
import { SkillStore } from "../../skills/SkillStore.ts"
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { pageByKey, pageByPlace } from "../paging.ts"
import { toCodeSession } from "../sessions/StoredSession.ts"

type SessionLists = Pick<
  Handlers<"sessions">,
  | "list"
  | "listPinned"
  | "count"
  | "byId"
  | "listSubagents"
  | "messages"
  | "resolveMessageResources"
  | "hasEarlierConversation"
  | "readFileSystem"
  | "events"
>

export function sessionLists(coding: Coding): SessionLists {
  const { account, files, followers, now, sessions, turns } = coding
  const all = (): CodeSession[] => sessions.all().map((session) => toCodeSession(session, now()))
  /** Subagents show with the session that they work for. */
  const listed = (): CodeSession[] => all().filter(({ lineage }) => !lineage)

  const findAttachment = (id: string): ResolvedResource => {
    // The same path finds the file in the store and, behind `readPath`, makes its URL. A file that
    // is missing is reported as unavailable, so the other resources of a message still resolve.
    const place = `/${account.person.id}/${id}`
    const file = files.find(place)
    if (!file) return { kind: "attachment", id, status: "unavailable" }
    const { name, mimeType, size } = file
    const display = { name, mimeType, size }
    return { kind: "attachment", id, status: "available", url: `${readPath}${place}`, display }
  }
  const findSkill = (id: string): ResolvedResource => {
    const skill = new SkillStore(account).all().find(({ skillId }) => skillId === id)
    if (!skill) return { kind: "skill", id, status: "unavailable" }
    return { kind: "skill", id, status: "available", display: { name: skill.title } }
  }
  return {
    // A condition that is left out lets everything pass, but archived and pinned sessions stay
    // away unless they are asked for. The key joins the time with the id, so two sessions bumped
    // at the same moment still have different keys.
    list: ({ projectId, filter = "all", agentName, includeArchived, includePinned, ...page }) =>
      pageByKey(
        listed().filter(
          (session) =>
            (projectId === undefined || session.projectId === projectId) &&
            (agentName === undefined || session.agentName === agentName) &&
            (includeArchived || !session.isArchived) &&
            (includePinned || !isPinnedSession(session)) &&
            passes(session, filter)
        ),
        ({ bumpedAt, id }) => `${bumpedAt} ${id}`,
        page
      ),
    listPinned: (page) => {
      // Archived sessions go before the grouping, so none of them can represent a group. Groups
      // are then kept or dropped whole by their representative, and the pages count sessions, not
      // groups.
      const groups = groupSessions(
        listed().filter(({ isArchived }) => !isArchived),
        comparePinnedSessions,
        true
      )
      const pinned = groups.filter(({ representative }) => isPinnedSession(representative))
      return pageByPlace(
        pinned.flatMap((group) => group.sessions),
        page
      )
    },
    count: ({ projectId }) => ({
      count: listed().filter((session) => session.projectId === projectId && !session.isArchived)
        .length
    }),
    byId: ({ id }) => toCodeSession(sessions.find(id), now()),
    listSubagents: ({ sessionId }) => {
      sessions.find(sessionId)
      return {
        subagents: all().filter(({ lineage }) => lineage?.parentSessionId === sessionId)
      }
    },
    messages({ sessionId, limit, cursor }) {
      const { messages } = turns.stateOf(sessionId)
      // Counted from the first message: new ones move nothing then.
      const end = cursor ? Number(cursor) : messages.length
      // The cursor tells how many older messages are left, while `pageByPlace` counts from the
      // newest, so one is turned into the other. With 50 messages and a limit of 20, the first
      // page shows 50 down to 31 and gives "30". If 5 more arrive, 55 - 30 = 25 are skipped, and
      // the next page still starts at message 30.
      const skipped = messages.length - end
      const page = pageByPlace(messages.toReversed(), { limit, cursor: String(skipped) })
      const left = end - page.items.length
      // The cursor from `pageByPlace` serves to tell whether there is more; its value is replaced
      // by the count of what is left.
      return { messages: page.items, nextCursor: page.nextCursor && String(left) }
    },
    resolveMessageResources({ sessionId, resources }) {
      sessions.find(sessionId)
      const resolved = resources.map((resource): ResolvedResource => {
        if ("uri" in resource) {
          return { kind: "attachment", id: resource.uri, status: "unavailable" }
        }
        const { id, target } = resource
        if (target === "attachment") return findAttachment(id)
        return target === "skill" ? findSkill(id) : { kind: "connector", id, status: "unavailable" }
      })
      // Keyed by id, or by the URI where there is one. If two resources share a key, the later one
      // stays.
      return Object.fromEntries(resolved.map((resource) => [resource.id, resource]))
    },
    hasEarlierConversation({ sessionId }) {
      sessions.find(sessionId)
      return false
    },
    // The snapshot is put together from the file operations in the session's messages. A file that
    // was worked on several times appears once, since equal paths fall together in the object.
    readFileSystem: ({ sessionId }) => ({
      volumes: [
        {
          mountpoint: "/workspace",
          snapshot: Object.fromEntries(filesIn(turns.stateOf(sessionId))),
          limits: { truncated: false }
        }
      ]
    }),
    events: ({ sessionId, lastEventId }, gone) => followers.follow(sessionId, lastEventId, gone)
  }
}

function passes({ status }: CodeSession, filter: string): boolean {
  if (filter === "all") return true
  // "ongoing" takes in two statuses. Any other filter must equal the status, so an unknown one
  // lists nothing.
  return filter === "ongoing" ? status === "active" || status === "blocked" : status === filter
}

/** Those that the agent has worked on, by their path below "/workspace". */
const filesIn = ({ messages }: CodeSessionState) =>
  messages.flatMap(({ contentChunks }) =>
    contentChunks.flatMap((chunk) => {
      // Arguments of another shape give no `data` instead of throwing, so such a tool call adds no
      // files and the rest still count. A `uri` of "web-shop/index.ts" becomes the path
      // "/web-shop/index.ts".
      const work =
        chunk.type === "tool_call" && ToolWorkSchema.safeParse(chunk.publicArguments).data
      if (!work || work.toolUIState.type !== "file") return []
      return work.toolUIState.operations.map(({ uri }) => [`/${uri}`, { type: "file" }] as const)
    })
  )
