import { lazy } from "react"

/** Most starts find somebody signed in, and do without it. */
export const SignedOutSignIn = lazy(async () => {
  const { SignedOutSignIn } = await import("./SignedOutSignIn.tsx")
  return { default: SignedOutSignIn }
})
