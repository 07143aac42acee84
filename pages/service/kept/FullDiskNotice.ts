import { useEffect } from "react"
import { toast } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { usePageStore } from "../account-change/index.ts"
import { diskState } from "./KeptDisk.ts"

const TOAST_ID = "full-disk"
/** Longer than other notices: somebody has lost something. */
const thinnedMs = 20_000

/** Says that drafts had to go, or that nothing more can be kept until there is room. */
export function FullDiskNotice(): null {
  const t = useTranslations("Kept.full_disk")
  const state = usePageStore(diskState)
  useEffect(() => {
    if (state === "has room") return undefined
    const duration = state === "full" ? Infinity : thinnedMs
    toast.warning({ title: t("title"), description: t(state) }, { id: TOAST_ID, duration })
    return state === "full" ? () => toast.dismiss(TOAST_ID) : undefined
  }, [state, t])
  return null
}
