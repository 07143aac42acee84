import { toFileName } from "../../base/downloads/index.ts"

interface ExportFile {
  readonly title: string | null
  readonly date: Date | null
  readonly kind: string
  readonly extension: string
}

/** Such as "2027-01-04 Morning round - transcript.txt": a folder then has its meetings in their order. */
export function buildMeetingExportFilename({ title, date, kind, extension }: ExportFile): string {
  const untitled = `${kind}.${extension}`
  const name = toFileName(title, "")
  if (!name) return untitled
  return `${date ? `${toLocalDay(date)} ` : ""}${name} - ${untitled}`
}

function toLocalDay(date: Date): string {
  const parts = [date.getFullYear(), date.getMonth() + 1, date.getDate()]
  return parts.map((part) => String(part).padStart(2, "0")).join("-")
}
