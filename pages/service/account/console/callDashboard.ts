import { DashboardError } from "./DashboardError.ts"
import { getDashboardErrorCode } from "./getDashboardErrorCode.ts"

/** Calls the console's API. The main process adds who asks. */
export async function callDashboard(path: string): Promise<Response> {
  const response = await fetch(`/api/dashboard${path}`)
  if (response.ok) return response
  const { status, statusText } = response
  const answer: unknown = await response.json().catch(() => null)
  throw new DashboardError(getDashboardErrorCode(answer) ?? status, statusText, { status })
}
