import { Effect, Stream } from "effect"
import { AuthService } from "../sign-in/AuthService.ts"
import type { KeptValues } from "../sign-in/session/SessionStore.ts"

const onboardedSetting = "isOnboarded"

/** Whether somebody has signed in on this machine once: the app asks no more of a new user. */
export const isOnboarded = (settings: Pick<KeptValues, "getSetting">): boolean =>
  settings.getSetting(onboardedSetting) === true

/** Waits for the first sign-in on this machine, if there was none yet. */
export const finishOnboarding = Effect.fnUntraced(function* (settings: KeptValues) {
  if (isOnboarded(settings)) return
  const { snapshots } = yield* AuthService
  yield* Stream.runHead(Stream.filter(snapshots, ({ status }) => status === "signed_in"))
  settings.setSetting(onboardedSetting, true)
})
