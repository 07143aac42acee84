import { useEffect } from "react"
import type { UpdateRpcs } from "#shared/desktop/updates/rpc.ts"
import type { UpdateCheckState } from "#shared/desktop/updates/states.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { onValues, useRpcRuntime } from "../../../../base/rpc/index.ts"

const idle: UpdateCheckState = { status: "idle" }

/** Tells what becomes of the user's check for updates, in a toast that changes with it. */
export function UpdateCheckNotice(): null {
  const t = useTranslations("updateCheck")
  const runtime = useRpcRuntime<typeof UpdateRpcs>()
  useEffect(() => {
    let current: UpdateCheckState | null = null
    let isShown = false
    const show = async (check: UpdateCheckState): Promise<void> => {
      isShown = true
      const { showUpdateCheck } = await import("./showUpdateCheck.ts")
      // While that loaded, the check may have gone on.
      if (current === check) showUpdateCheck(check, t, () => runtime.command("updates.install"))
    }
    const stop = onValues(runtime.subscription("updates.checkState"), (check) => {
      // To a page that has just loaded, the result of an earlier check is no news.
      const isNews = current !== null || check.status === "checking" || check.status === "ready"
      current = check
      if (isNews) void show(check)
    })
    return () => {
      stop()
      current = idle
      if (isShown) void show(idle)
    }
  }, [runtime, t])
  return null
}
