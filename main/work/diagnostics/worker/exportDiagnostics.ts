import type { DiagnosticExportJob } from "./DiagnosticExportJob.ts"
import { DiagnosticFileError } from "./DiagnosticFileError.ts"
import { diagnosticSources } from "./diagnosticSources.ts"
import { stageEntry } from "./stageEntry.ts"
import { writeArchive } from "./writeArchive.ts"

/** Makes the archive. What does not get into it is named in its "warnings.json". */
export async function exportDiagnostics(job: DiagnosticExportJob): Promise<void> {
  const { stagingFolder, archive } = job
  const paths: string[] = []
  const missing: string[] = []
  for (const source of diagnosticSources(job)) {
    const { files, warnings } = await source.collect()
    missing.push(...warnings)
    for (const entry of files) {
      const leaveOut = (what: string) => void missing.push(`${entry.path}: ${what}`)
      try {
        paths.push((await stageEntry(entry, stagingFolder, leaveOut)).path)
      } catch (error) {
        // A full disk is another matter: then there is no archive.
        if (!(error instanceof DiagnosticFileError)) throw error
        leaveOut(error.message)
      }
    }
  }
  if (missing.length > 0) {
    const warnings = { kind: "json", path: "warnings.json", value: missing } as const
    paths.push((await stageEntry(warnings, stagingFolder)).path)
  }
  await writeArchive(stagingFolder, paths, archive)
}
