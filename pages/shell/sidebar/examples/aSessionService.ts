/*
 * Keeps code sessions in memory and answers the code service's procedures from them. Handlers that
 * alter a session go through change, which swaps in a new object and sends nothing; deleting
 * filters the list itself. An example that wants the open sidebar to hear of something calls tell,
 * which makes the same change and then sends a session_updated notification through the service.
 */
import { comparePinnedSessions } from "#shared/service/code/comparePinnedSessions.ts"
import { isPinnedSession } from "#shared/service/code/groupSessions.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { ExampleCodeService } from "../../../service/code-procedures/examples/ExampleCodeService.tsx"

/**
 * The name doubles as the id and as the end of the root path, so names have to differ.
 */
export const aCodeProject = (name: string): Project => ({
  kind: "local",
  id: name,
  name,
  rootPaths: [`/home/nora/${name}`],
  cloudProjectId: null,
  cloudProject: null
})

/**
 * A fixed start instead of the present time gives the same times on each run. Months count from 0,
 * so 3 is April.
 */
const startMs = Date.UTC(2026, 3, 8, 9)

/** Each a minute older than the one before it. */
export const sessionsCalled = (
  projectId: string,
  titles: readonly string[],
  fields: Partial<CodeSession> = {}
): CodeSession[] =>
  titles.map((title, index) => ({
    id: title,
    externalSessionId: title,
    projectId,
    title,
    currentHostKind: "local",
    sources: [],
    status: "blocked",
    waitKind: "idle",
    isArchived: false,
    isUnseen: false,
    pinnedAt: null,
    bumpedAt: new Date(startMs - index * 60_000).toISOString(),
    createdAt: new Date(startMs - index * 60_000).toISOString(),
    loops: [],
    ...fields
  }))

/**
 * The whole list is one page, and the null cursor says that nothing follows.
 */
const page = (items: readonly CodeSession[]) => ({ items, nextCursor: null })

interface OfSession {
  readonly id: string
}

/** Keeps sessions as the code service does, for one person. */
export class ExampleSessions {
  readonly service: ExampleCodeService
  /**
   * Replaced and never altered in place, so the array given to the constructor stays as it was.
   */
  #sessions: readonly CodeSession[]

  constructor(projects: readonly Project[], sessions: readonly CodeSession[]) {
    this.#sessions = sessions
    // The handlers read the sessions when they are asked, so each answer reflects the changes
    // before it. A project lists a session only while it is neither archived nor pinned;
    // sessions.listPinned gives the pinned ones of all projects together.
    this.service = new ExampleCodeService({
      "projects.list": () => ({ items: projects, nextCursor: null }),
      "projectLinks.resolveRoot": ({ rootPath }: { rootPath: string }) => ({
        eligible: true,
        root: {
          directoryPath: rootPath,
          directoryName: rootPath,
          git: { currentBranch: "main" }
        }
      }),
      "sessions.list": ({ projectId }: { projectId: string }) =>
        page(
          this.#sessions.filter(
            (session) =>
              session.projectId === projectId && !session.isArchived && !isPinnedSession(session)
          )
        ),
      "sessions.byId": ({ id }: OfSession) => this.change(id, {}),
      "sessions.listPinned": () =>
        page(this.#sessions.filter(isPinnedSession).toSorted(comparePinnedSessions)),
      "sessions.setPinned": ({ id, pinned }: OfSession & { pinned: boolean }) =>
        this.change(id, { pinnedAt: pinned ? new Date().toISOString() : null }),
      "sessions.update": ({ id, title }: OfSession & { title: string }) =>
        this.change(id, { title }),
      "sessions.setSeen": ({ id, seen }: OfSession & { seen: boolean }) =>
        this.change(id, { isUnseen: !seen }),
      "sessions.setArchived": ({ id, archived }: OfSession & { archived: boolean }) => {
        // Archiving goes one level down: sessions started by this one follow it, those started by
        // them do not. If a started b and c, archiving a answers with the ids of b and c;
        // restoring a restores both too, but answers with an empty list.
        const started = this.#sessions.filter(({ startedBySessionId }) => startedBySessionId === id)
        for (const session of started) this.change(session.id, { isArchived: archived })
        const ids = archived ? started.map((session) => session.id) : []
        return { ...this.change(id, { isArchived: archived }), startedSessions: { archived: ids } }
      },
      "sessions.moveToProject": ({ id, projectId }: OfSession & { projectId: string }) =>
        this.change(id, { projectId }),
      "sessions.cancel": ({ id }: OfSession) =>
        this.change(id, { status: "blocked", waitKind: "idle" }),
      "sessions.delete": ({ id }: OfSession) => {
        this.#sessions = this.#sessions.filter((session) => session.id !== id)
      }
    })
  }

  /** Changes a session, and tells nobody of it. */
  change(id: string, fields: Partial<CodeSession>): CodeSession {
    // The id has to be that of a kept session. Empty fields change nothing, which is how
    // sessions.byId reads one.
    const known = this.#sessions.find((session) => session.id === id)!
    const changed = { ...known, ...fields }
    // Only the very object that was found is swapped, and it keeps its position in the list.
    this.#sessions = this.#sessions.map((session) => (session === known ? changed : session))
    return changed
  }

  /** Something happens in a session, as everybody hears. */
  tell(id: string, fields: Partial<CodeSession>): void {
    // The change comes before the notification, so whoever asks again on hearing it gets the new
    // state.
    const data = this.change(id, fields)
    this.service.notify({
      type: "session_updated",
      id: crypto.randomUUID(),
      timestamp: Date.now(),
      data
    } satisfies Notification)
  }
}
