/*
 * Follows the low-disk subscription for as long as it is mounted and draws nothing itself, since
 * the toast is its whole output. A value with figures opens the warning and null takes it away.
 * Both buttons close the toast and report that to the runtime, and the first also opens the
 * storage settings.
 */
import { useEffect, useRef } from "react"
import type { DiskSpace, LocalCodeStorageRpcs } from "#shared/desktop/local-code-storage/rpc.ts"
import { toast, useSivoStableCallback } from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { onValues, useRpcRuntime } from "../../../../base/rpc/index.ts"
import { openSettings } from "../../dialog/settingsPlace.ts"
import { ProfileSidebarMenu } from "../../SettingsSection.ts"
import { formatBytes } from "./formatBytes.ts"

const TOAST_ID = "low-disk"

/** Tells once, for each time that the disk runs low, and stays until somebody has read it. */
export function LowDiskWarning() {
  const t = useTranslations("settings.local_coding.storage.low_disk")
  const locale = useLocale()
  const runtime = useRpcRuntime<typeof LocalCodeStorageRpcs>()
  // Holds whether the last value carried figures, not whether the toast is still open: pressing a
  // button leaves it true, and the next value then dismisses a toast that has already gone.
  const isTold = useRef(false)
  const tell = useSivoStableCallback((disk: DiskSpace | null) => {
    if (isTold.current) toast.dismiss(TOAST_ID)
    isTold.current = disk !== null
    if (!disk) return
    const dismiss = () => {
      toast.dismiss(TOAST_ID)
      // The answer is not waited for, and a failure is swallowed because the toast has gone by
      // then.
      runtime.command("localCodeStorage.dismissLowDisk").catch(() => {})
    }
    const freeSpace = () => {
      dismiss()
      openSettings({ menu: ProfileSidebarMenu.Application, section: "local-coding" })
    }
    toast.warning(
      {
        title: t("title"),
        description: t("description", {
          free: formatBytes(disk.freeBytes, locale),
          total: formatBytes(disk.totalBytes, locale)
        }),
        actions: [
          { children: t("free_space"), onClick: freeSpace },
          { children: t("later"), onClick: dismiss }
        ]
      },
      { id: TOAST_ID, duration: Infinity, dismissible: false }
    )
  })
  useEffect(() => onValues(runtime.subscription("localCodeStorage.lowDisk"), tell), [runtime, tell])
  return null
}
