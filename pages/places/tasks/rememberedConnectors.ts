import { getLocalStorage } from "../../base/stored/index.ts"

const keyOf = (taskId: string): string => `task-connectors ${taskId}`

/** The connectors that a task could use before it was allowed all of them. */
export function readRememberedConnectors(taskId: string): string[] {
  try {
    const stored: unknown = JSON.parse(getLocalStorage()?.getItem(keyOf(taskId)) ?? "[]")
    return Array.isArray(stored) ? stored.filter((id) => typeof id === "string") : []
  } catch {
    return []
  }
}

/** Null once the task is gone. */
export function rememberConnectors(taskId: string, connectorIds: readonly string[] | null): void {
  try {
    if (connectorIds) getLocalStorage()?.setItem(keyOf(taskId), JSON.stringify(connectorIds))
    else getLocalStorage()?.removeItem(keyOf(taskId))
  } catch {
    // Then the user chooses them again.
  }
}
