/*
 * Draws a row for each process in the order given, with memory rounded to whole megabytes.
 */
import { formatShare } from "./formatShare.ts"
import type { ProcessRow } from "./processDetailsBetween.ts"

export function ProcessTable({ processes }: { readonly processes: readonly ProcessRow[] }) {
  // Before the first sample there are no rows, and an empty table would still take up a gap in the
  // panel.
  if (processes.length === 0) return null
  return (
    <table className="w-full tabular-nums">
      <tbody>
        {processes.map(({ pid, label, cpuPercent, memoryMb }) => (
          <tr key={pid}>
            <td className="max-w-[90px] truncate">{label}</td>
            <td className="text-end">{formatShare(cpuPercent)}</td>
            <td className="text-end">{Math.round(memoryMb)} MB</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
