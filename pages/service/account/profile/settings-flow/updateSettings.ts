import {
  ResponseError,
  type FrontendApi,
  type SettingsFlow,
  type UpdateSettingsFlowBody
} from "@ory/client-fetch"

export type SettingsOutcome =
  /** The flow says what is wrong when the change was refused. */
  | { readonly kind: "saved" | "refused"; readonly flow: SettingsFlow }
  | { readonly kind: "reauth_needed" }

/** Sends a change. A flow that has expired meanwhile is opened anew, and what was typed goes again. */
export async function updateSettings(
  ory: FrontendApi,
  flowId: string,
  change: UpdateSettingsFlowBody
): Promise<SettingsOutcome> {
  const send = (flow: string) => ory.updateSettingsFlow({ flow, updateSettingsFlowBody: change })
  try {
    return { kind: "saved", flow: await send(flowId) }
  } catch (error) {
    const status = statusOf(error)
    if (status === 400) return refusedBy(error)
    if (status === 403) return { kind: "reauth_needed" }
    if (status !== 404 && status !== 410) throw error
  }
  const { id } = await ory.createBrowserSettingsFlow({ returnTo: location.href })
  try {
    return { kind: "saved", flow: await send(id) }
  } catch (error) {
    if (statusOf(error) === 400) return refusedBy(error)
    throw error
  }
}

export const statusOf = (error: unknown): number | undefined =>
  error instanceof ResponseError ? error.response.status : undefined

async function refusedBy(error: unknown): Promise<SettingsOutcome> {
  const { response } = error as ResponseError
  return { kind: "refused", flow: (await response.json()) as SettingsFlow }
}
