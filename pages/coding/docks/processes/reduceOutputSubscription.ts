/** How the page stands to the output that is still to come. */
export type OutputStreamStatus = "following" | "complete" | "error"

export type OutputStreamAction =
  | { readonly type: "reset" | "page"; readonly complete: boolean }
  | { readonly type: "started" | "retry" | "error" }

export function reduceOutputSubscription(
  status: OutputStreamStatus,
  action: OutputStreamAction
): OutputStreamStatus {
  if (action.type === "reset" || action.type === "page") {
    return action.complete ? "complete" : "following"
  }
  if (action.type !== "error") return "following"
  return status === "complete" ? "complete" : "error"
}
