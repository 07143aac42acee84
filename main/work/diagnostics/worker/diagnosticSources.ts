import { basename, dirname } from "node:path"
import { collectLogs } from "./collectLogs.ts"
import type { DiagnosticExportJob, DiagnosticSession } from "./DiagnosticExportJob.ts"
import type { DiagnosticEntry } from "./stageEntry.ts"

export interface Collected {
  readonly files: readonly DiagnosticEntry[]
  readonly warnings: readonly string[]
}

export interface DiagnosticSource {
  readonly name: string
  readonly collect: () => Promise<Collected>
}

/** All that an archive is made of. */
export function diagnosticSources(job: DiagnosticExportJob): readonly DiagnosticSource[] {
  const { logsFolder, appServerLogFile, session, environment, ui, warnings } = job
  return [
    { name: "desktop-log", collect: () => collectLogs(logsFolder, "main.log", "desktop") },
    {
      name: "app-server-log",
      collect: async () =>
        appServerLogFile === null
          ? { files: [], warnings: ["App-server log location is unavailable"] }
          : collectLogs(dirname(appServerLogFile), basename(appServerLogFile), "app-server")
    },
    { name: "selected-session", collect: () => collectSessionFiles(session) },
    {
      name: "desktop-context",
      collect: async () => ({
        files: [
          { kind: "json", path: "desktop/environment.json", value: environment },
          { kind: "json", path: "desktop/ui.json", value: ui }
        ],
        warnings
      })
    }
  ]
}

/** Its log alone: what else lies there belongs to the agent's work. */
async function collectSessionFiles(session: DiagnosticSession | null): Promise<Collected> {
  if (!session) return { files: [], warnings: [] }
  return collectLogs(dirname(session.path), basename(session.path), "session")
}
