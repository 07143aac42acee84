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
  const send = async (flow: string): Promise<SettingsOutcome> => {
    try {
      const saved = await ory.updateSettingsFlow({ flow, updateSettingsFlowBody: change })
      return { kind: "saved", flow: saved }
    } catch (error) {
      const status = statusOf(error)
      if (status === 400) return refusedBy(error)
      if (status === 403) return { kind: "reauth_needed" }
      throw error
    }
  }
  try {
    return await send(flowId)
  } catch (error) {
    const status = statusOf(error)
    if (status !== 404 && status !== 410) throw error
  }
  const { id } = await ory.createBrowserSettingsFlow({ returnTo: location.href })
  return send(id)
}

export const statusOf = (error: unknown): number | undefined =>
  error instanceof ResponseError ? error.response.status : undefined

async function refusedBy(error: unknown): Promise<SettingsOutcome> {
  const { response } = error as ResponseError
  return { kind: "refused", flow: (await response.json()) as SettingsFlow }
}
