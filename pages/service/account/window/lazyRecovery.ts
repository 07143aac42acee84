/*
 * Loads each recovery screen when it is first drawn, handing its named export over as the
 * `default` that `lazy` expects.
 */
import { lazy } from "react"

/** Hardly a start needs them. */
export const PreviewNetworkRequired = lazy(async () => {
  const { PreviewNetworkRequired } = await import("./PreviewNetworkRequired.tsx")
  return { default: PreviewNetworkRequired }
})
export const AccountUnavailable = lazy(async () => {
  const { AccountUnavailable } = await import("./AccountUnavailable.tsx")
  return { default: AccountUnavailable }
})
