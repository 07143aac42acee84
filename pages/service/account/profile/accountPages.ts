import { lazy } from "react"

// The identity service's client comes with the first look at these pages, not with the app.
const load = () => import("./loadedPages.ts")

export const AccountForm = lazy(async () => ({ default: (await load()).AccountForm }))
export const DeleteAccountSection = lazy(async () => ({
  default: (await load()).DeleteAccountSection
}))
export const MultiFactorAuthSection = lazy(async () => ({
  default: (await load()).MultiFactorAuthSection
}))
