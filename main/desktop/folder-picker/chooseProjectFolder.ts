import { Effect } from "effect"
import { realpath } from "node:fs/promises"
import { translate } from "../../base/texts/index.ts"
import { pickDirectory } from "./pickDirectory.ts"

/** Asks for the folder of a project. A link gives the folder that it leads to. */
export const chooseProjectFolder = Effect.gen(function* () {
  const title = translate("code.chooseProjectFolder")
  const picked = yield* pickDirectory("WNDD_PROJECT_LINK_PICKER_PATH", { title })
  if (picked === null) return null
  return yield* Effect.orElseSucceed(
    Effect.tryPromise(() => realpath(picked)),
    () => picked
  )
})
