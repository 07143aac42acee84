/*
 * Joins the subscribed notification settings with setters that send commands. The setters change
 * nothing locally: a new value comes back through the subscription, and a failed command leaves
 * the old one in place and shows a toast.
 */
import type { NotificationsRpcs } from "#shared/desktop/notifications/rpc.ts"
import type { DockBadgeMode, NotificationMode } from "#shared/desktop/notifications/settings.ts"
import { toast } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime, useSuspenseSubscription } from "../../../base/rpc/index.ts"

/** What the user hears of, and what the number on the app's icon counts. */
export function useNotificationSettings() {
  const t = useTranslations("settings.general")
  const runtime = useRpcRuntime<typeof NotificationsRpcs>()
  const change = (asked: Parameters<typeof valueOrThrow>[0]) =>
    void valueOrThrow(asked).catch(() => toast.error(t("notChanged")))
  // The settings are spread out, so callers take mode and dockBadgeMode straight from the result,
  // which is a new object on each render.
  return {
    ...useSuspenseSubscription(runtime, "notifications.settings"),
    setMode: (mode: NotificationMode) => change(runtime.command("notifications.setMode", { mode })),
    setDockBadgeMode: (mode: DockBadgeMode) =>
      change(runtime.command("notifications.setDockBadgeMode", { mode }))
  }
}
