import { readFileSync } from "node:fs"

/** Whether a process was started by another one, or by one that it has started. */
export function isDescendant(processId: number, ancestor: number): boolean {
  for (let current = processId; current > 1; current = readParent(current)) {
    if (current === ancestor) return true
  }
  return false
}

function readParent(processId: number): number {
  try {
    const status = readFileSync(`/proc/${processId}/status`, "utf8")
    return Number(/^PPid:\s*(\d+)/m.exec(status)?.[1] ?? 0)
  } catch {
    return 0
  }
}
