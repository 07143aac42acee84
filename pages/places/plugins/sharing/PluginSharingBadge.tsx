/*
 * Turns a plugin's sharing into a small label. getPluginSharingSource decides whether the plugin
 * itself already tells the answer or its shares must be read, and a placeholder stands in while
 * that read runs.
 */
import type { Plugin } from "#shared/service/plugins.ts"
import { SivoBadge, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getPluginSharingSource } from "./getPluginSharingSource.ts"
import { useIsPluginSharingEnabled } from "./useIsPluginSharingEnabled.ts"
import { usePluginShares } from "./usePluginShareData.ts"

/** Says who can use the user's own plugin. */
export function PluginSharingBadge({ plugin }: { readonly plugin: Plugin }) {
  const t = useTranslations("Plugins.detail.sharing")
  const source = getPluginSharingSource(plugin, useIsPluginSharingEnabled())
  // Hooks must run on every render, so the query is called even when it isn't needed; a null id
  // makes it skip the request.
  const { data: shares, isLoading } = usePluginShares(
    source.type === "shares" ? source.pluginId : null
  )
  if (source.type === "known") return <SivoBadge>{t(source.sharing.type)}</SivoBadge>
  if (isLoading) return <SivoSkeleton className="h-5 w-15" />
  // Reached when the source is unknown or the read failed. No label is better than a wrong
  // "private".
  if (!shares) return null
  return (
    <SivoBadge>
      {shares.length === 0 ? t("private") : t("shares", { count: shares.length })}
    </SivoBadge>
  )
}
