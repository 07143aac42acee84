import type { CodeSession } from "#shared/service/code/sessions.ts"

/** How the runtime's word for a session reads in lists. One that did its work waits for the next message. */
export function codeSessionStatus({ type }: { readonly type: string }): CodeSession["status"] {
  switch (type) {
    case "running":
      return "active"
    case "failed":
      return "failed"
    case "archived":
      return "completed"
    default:
      return "blocked"
  }
}
