/*
 * Reads JSON conversations from one folder per harness and turns each into a stored session with
 * completed turns. The job runs in the background: the caller gets it back as running, and its
 * outcome is stored and announced later. The stored job state, with the id of the process at work,
 * also keeps two imports from running at once.
 */
import { randomUUID } from "node:crypto"
import { existsSync, readdirSync } from "node:fs"
import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { z } from "zod"
import type { AppServerImportJob } from "#shared/desktop/agent-runtime/storage.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { SessionStore } from "../store/SessionStore.ts"
import { newSession } from "./newSession.ts"
import type { Runtime } from "./Runtime.ts"

/** A conversation as other agents leave it: one JSON file for each, in `imports/HARNESS` of the home. */
const ImportedSessionSchema = z.object({
  id: z.string(),
  title: z.string().optional(),
  folder: z.string().optional(),
  messages: z
    .array(z.object({ role: z.enum(["user", "assistant"]), text: z.string(), at: z.number() }))
    .min(1)
})

interface ImportJobState {
  /**
   * Goes up by one with each stored change of the job, across jobs too.
   */
  readonly eventId: number
  readonly job: AppServerImportJob | null
  /** Whose process may have died with it. */
  readonly processId?: number
}

export function readImportJob(store: SessionStore): ImportJobState {
  return store.readThing<ImportJobState>("import", { eventId: 0, job: null })
}

/** Takes over what other agents have left; each of their sessions once. */
export function startImport(runtime: Runtime, harnesses: string[]): AppServerImportJob {
  const { job, processId } = readImportJob(runtime.store)
  // A job left as running by a process that has died doesn't block a new one, which is why the
  // process id is stored with it.
  if (job?.status === "running" && processId !== undefined && runtime.peers.lives(processId)) {
    throw new RequestFailed("conflict", "An import is under way")
  }
  const started = { id: randomUUID(), status: "running" as const, harnesses, revision: 0 }
  tell(runtime, started)
  // Deliberately not awaited: the request is answered at once, and progress is told through
  // `imports/updated`.
  void run(runtime, started)
  return started
}

async function run(runtime: Runtime, job: AppServerImportJob): Promise<void> {
  let isComplete = true
  for (const harness of job.harnesses) {
    const folder = join(runtime.home, "imports", harness)
    // A name is no path.
    const isKnown = /^[\w-]+$/.test(harness) && existsSync(folder)
    // Once false it stays false: one unknown harness makes the job fail in the end, though the
    // others are still imported.
    isComplete &&= isKnown
    for (const file of isKnown ? readdirSync(folder) : []) {
      try {
        // Errors are caught per file, so a malformed one is noted in the journal and the loop goes
        // on. The job then counts as failed, but sessions imported before and after it remain.
        importSession(runtime, harness, await readFile(join(folder, file), "utf8"))
      } catch (error) {
        isComplete = false
        runtime.journal.note(`${harness}/${file} could not be imported: ${String(error)}`)
      }
    }
  }
  tell(runtime, { ...job, status: isComplete ? "completed" : "failed", revision: job.revision + 1 })
}

function importSession(runtime: Runtime, harness: string, text: string): void {
  const { id, title, folder, messages } = ImportedSessionSchema.parse(JSON.parse(text))
  const { store, answers } = runtime
  // The key joins harness and id, so equal ids from two harnesses don't collide, and a later
  // import passes over what was taken in before.
  answers.once(`import ${harness} ${id}`, () => {
    const times = messages.map(({ at }) => at)
    // Messages needn't be in order of time: with times 30, 10 and 20 the session was created at 10
    // and updated at 30.
    const [createdAt, updatedAt] = [Math.min(...times), Math.max(...times)]
    const session = newSession(
      {
        harness,
        createdAt,
        updatedAt,
        bumpedAt: updatedAt,
        ...(folder !== undefined && { cwd: folder }),
        ...(title !== undefined && { title })
      },
      {}
    )
    store.write(session)
    const history = store.history(session.conversation)
    let turnId = ""
    for (const { role, text: words, at } of messages) {
      const entryId = randomUUID()
      // Each user message opens a turn, and answers join the one that is open. The sequence user,
      // assistant, assistant, user gives two turns; an assistant message at the very start opens
      // one as well, so no entry lacks a turn.
      if (role === "user" || turnId === "") {
        turnId = randomUUID()
        history.putTurn({ id: turnId, status: "completed", startedAt: at, inputEntryId: entryId })
      }
      history.put({
        type: "message",
        id: entryId,
        turnId,
        role,
        sessionId: session.record.id,
        content: [{ type: "text", text: words }],
        createdAt: at,
        updatedAt: at,
        generationStatus: "completed"
      })
    }
    history.log.close()
    runtime.tellStored(session.record.id, "created")
    return { sessionId: session.record.id }
  })
}

function tell(runtime: Runtime, job: AppServerImportJob): void {
  // The new event id is derived from the stored one inside the change, and the same number is then
  // announced, so listeners and the store agree on it.
  const { eventId } = runtime.store.changeThing<ImportJobState>(
    "import",
    { eventId: 0, job: null },
    (old) => ({ eventId: old.eventId + 1, job, processId: process.pid })
  )
  runtime.announce("all", "imports/updated", { eventId, job })
}
