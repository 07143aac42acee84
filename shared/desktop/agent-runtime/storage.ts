import { z } from "zod"
import { knownText } from "../../records/chat/otherText.ts"

const ids = z.array(z.string())

/** One measurement of what coding keeps on this disk. Sizes are in bytes. */
const AppServerStorageSnapshotSchema = z.object({
  sessions: z.array(
    z.object({
      sessionId: z.string(),
      cwd: z.string().nullish(),
      title: z.string().nullish(),
      archived: z.boolean(),
      lastActivityAt: z.number(),
      worktreeIds: ids,
      historyPath: z.string(),
      historyBytes: z.number(),
      /** Archiving that one archives this one, too, unless it is pinned or at work. */
      startedBySessionId: z.string().nullish(),
      pinned: z.boolean().optional()
    })
  ),
  worktrees: z.array(
    z.object({
      id: z.string(),
      path: z.string(),
      /** Null when it was not measured. */
      bytes: z.number().nullable(),
      /** The sessions that use it. */
      sessionIds: ids,
      leftover: z.boolean(),
      /** Made by the runtime. */
      managed: z.boolean(),
      branch: z.string().nullish(),
      repoName: z.string()
    })
  ),
  totals: z.object({
    activeSessionsBytes: z.number(),
    archivedSessionsBytes: z.number(),
    leftoverWorktreesBytes: z.number(),
    otherOskaDataBytes: z.number()
  }),
  deleteSuggestion: z.object({
    sessionIds: ids,
    reclaimableBytes: z.number(),
    /** The real number may be larger. */
    reclaimableAtLeast: z.boolean()
  }),
  leftoverCleanup: z.object({
    worktreeIds: ids,
    /** Work could be lost with them, also with one that is still used: it stays when its sessions go. */
    unverifiedWorktreeIds: ids,
    brokenWorktreeIds: ids,
    /** Folders among the worktrees that belong to none of them. */
    unknownFolders: z.array(
      z.object({
        id: z.string(),
        path: z.string(),
        bytes: z.number().nullable(),
        unverified: z.boolean()
      })
    )
  }),
  /** Everything else, one entry for each kind. */
  other: z.array(z.object({ kind: z.string(), path: z.string() })),
  measuredAt: z.number(),
  skippedEntryCount: z.number(),
  notMeasuredCount: z.number()
})
export type AppServerStorageSnapshot = z.infer<typeof AppServerStorageSnapshotSchema>

export const AppServerStorageUsageSchema = z.object({
  status: knownText<"idle" | "refreshing">(),
  disk: z.object({ freeBytes: z.number(), totalBytes: z.number() }),
  /** Something has changed since the measurement. */
  stale: z.boolean(),
  snapshot: AppServerStorageSnapshotSchema.nullish()
})
export type AppServerStorageUsage = z.infer<typeof AppServerStorageUsageSchema>

export const AppServerStorageUsageReadResponseSchema = AppServerStorageUsageSchema
export const AppServerStorageUsageRefreshResponseSchema = z.object({
  scanId: z.string().nullish()
})

/** Sessions of other agent programs on their way into this one. */
const AppServerImportJobSchema = z.object({
  id: z.string(),
  status: knownText<"running" | "completed" | "failed">(),
  harnesses: z.array(z.string()),
  revision: z.number()
})
export type AppServerImportJob = z.infer<typeof AppServerImportJobSchema>

export const ImportJobStartResponseSchema = z.object({ job: AppServerImportJobSchema })
export const AppServerImportJobUpdatedParamsSchema = z.object({
  eventId: z.number(),
  job: AppServerImportJobSchema.nullable()
})

export const storageMethods = {
  /** From then on the connection hears "storage/usage/updated". */
  "storage/usage/read": { params: z.object({}), result: AppServerStorageUsageReadResponseSchema },
  "storage/usage/refresh": {
    params: z.object({
      /** They have just changed: a scan that runs already does not count. */
      waitForSessionIds: ids.optional()
    }),
    result: AppServerStorageUsageRefreshResponseSchema
  },
  "storage/leftovers/remove": {
    params: z.object({
      worktreeIds: ids,
      folderIds: ids,
      /** Also worktrees with work that is nowhere else: their user was asked. */
      withChanges: z.boolean().optional()
    }),
    result: z.object({
      removed: ids,
      kept: z.array(z.object({ id: z.string(), reason: knownText<"uncommitted" | "too_large">() }))
    })
  },
  "imports/start": {
    /** With whatever a source needs. */
    params: z.looseObject({ harnesses: z.array(z.string()) }),
    result: ImportJobStartResponseSchema
  },
  "imports/read": { params: z.object({}), result: AppServerImportJobUpdatedParamsSchema }
}
