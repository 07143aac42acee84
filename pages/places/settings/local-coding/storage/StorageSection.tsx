/*
 * Joins a followed store of storage figures to the settings page and picks what to show for its
 * state. Nothing appears until the store says that this computer is measured. After that an
 * unavailable state gives an alert with a retry, a snapshot gives the full content, and everything
 * else gives the line that says it is measuring. Old figures stay on screen during a new
 * measurement, because a refreshing usage can still carry its snapshot.
 */
import { useEffect, useState, useSyncExternalStore } from "react"
import type { LocalCodeStorageRpcs } from "#shared/desktop/local-code-storage/rpc.ts"
import {
  IconArrowRotateClockwise,
  SivoAlert,
  SivoButton,
  SivoFlex,
  SivoLoader,
  SivoTypographyH3,
  SivoTypographyP,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../../base/rpc/index.ts"
import { SettingsSearchTarget } from "../../rows/SettingsSearchTarget.tsx"
import { FollowedStorage } from "./FollowedStorage.ts"
import { StorageContent } from "./StorageContent.tsx"

/** The space that coding takes on this computer, and how to get it back. */
export function StorageSection() {
  const t = useTranslations("settings.local_coding.storage")
  const runtime = useRpcRuntime<typeof LocalCodeStorageRpcs>()
  // Built once for each mounted section by the initializer, so that the subscriptions below keep
  // one store. A runtime that changed later would not reach it.
  const [storage] = useState(() => new FollowedStorage(runtime))
  // The methods are handed over without their object, so they have to work without being called on
  // the store.
  const state = useSyncExternalStore(storage.subscribe, storage.getState)
  const isMeasured = useSyncExternalStore(storage.subscribe, storage.isMeasured)
  // What follow returns becomes the cleanup of the effect, which runs when the section goes away.
  useEffect(() => storage.follow(), [storage])
  // Has to stay below all the hooks, or their number would differ between renders.
  if (!isMeasured) return null
  // Null until the store is ready, which also hides the button for measuring again.
  const usage = state?.status === "ready" ? state.usage : null
  const isMeasuring = usage?.status === "refreshing"
  // The toast is for a refresh that gives a false result; the figures on screen are left as they
  // are.
  const measureAgain = async () => {
    if (!(await storage.refresh())) toast.error(t("not_measured"))
  }
  return (
    <SettingsSearchTarget searchId="localCoding.storage">
      <SivoFlex direction="column" gap={4} className="border-t border-default pt-4">
        <SivoFlex alignItems="center" justifyContent="between" gap={4}>
          <div className="min-w-0">
            <SivoTypographyH3 size="sm" weight="medium">
              {t("title")}
            </SivoTypographyH3>
            <SivoTypographyP size="sm" variant="muted">
              {t("description")}
            </SivoTypographyP>
          </div>
          {usage && (
            <SivoButton
              variant="ghost"
              icon={IconArrowRotateClockwise}
              isLoading={isMeasuring}
              onClick={() => void measureAgain()}
            >
              {t("measure_again")}
            </SivoButton>
          )}
        </SivoFlex>
        {state?.status === "unavailable" && (
          <SivoAlert status="warning" title={t("unavailable_title")}>
            {t("unavailable_description")}
            <SivoAlert.PrimaryAction onClick={() => void storage.read()}>
              {t("retry")}
            </SivoAlert.PrimaryAction>
          </SivoAlert>
        )}
        {state?.status === "ready" && state.usage.snapshot && (
          <StorageContent
            usage={state.usage}
            snapshot={state.usage.snapshot}
            receivedAt={state.receivedAt}
          />
        )}
        {state?.status !== "unavailable" && !usage?.snapshot && (
          <SivoFlex role="status" alignItems="center" gap={2} className="text-ui-sm text-muted">
            <SivoLoader size="sm" aria-hidden />
            {t("measuring")}
          </SivoFlex>
        )}
      </SivoFlex>
    </SettingsSearchTarget>
  )
}
