/*
 * Shows one plugin by its id, from its own read or, until that has data, from a list that already
 * has it. With neither, the page shows a retry screen after a failed read and skeletons before
 * that. The frame with the way back stands around all three cases. Once there is a plugin, the
 * inner view compares its owner with the signed-in user, and from that follow the share button,
 * the remove action and the badges.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import type { Plugin } from "#shared/service/plugins.ts"
import {
  IconTrash,
  IconUserPen,
  PageLayout,
  SivoBadge,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getPluginTitle,
  PluginIcon,
  PLUGINS_PATH,
  readPluginIcon
} from "../../../parts/plugins/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { RouteErrorScreen, throwIfRouteReadRefused } from "../../../service/routes/index.ts"
import { PluginsListSkeleton } from "../PluginsListSkeleton.tsx"
import { getListedPlugin, pluginRead } from "../reads.ts"
import { PluginShareDialog } from "../sharing/PluginShareDialog.tsx"
import { PluginSharingBadge } from "../sharing/PluginSharingBadge.tsx"
import { useIsPluginSharingEnabled } from "../sharing/useIsPluginSharingEnabled.ts"
import { PluginComponents } from "./PluginComponents.tsx"
import {
  PluginPageDescription,
  PluginPageFrame,
  PluginPageHeaderSkeleton
} from "./PluginPageFrame.tsx"
import { useAskToRemovePlugin } from "./useAskToRemovePlugin.ts"

export function PluginPage({ pluginId }: { readonly pluginId: string }) {
  const t = useTranslations("Plugins.detail")
  const read = pluginRead(procedureUtils, pluginId)
  // A failed re-read keeps the data of an earlier one, so isError can be true while there is still
  // a plugin to show. The rendering below therefore asks for the plugin first and for the error
  // second.
  const { data, isError, isFetching, refetch } = useQuery(read, queryClient)
  // A list may know it already.
  const plugin = data ?? getListedPlugin(procedureUtils, pluginId)
  // Runs only when neither source has the plugin: a refused re-read doesn't take away a page that
  // can still be filled.
  if (!plugin) throwIfRouteReadRefused(queryClient, read.queryKey)
  return (
    <PluginPageFrame back={{ href: PLUGINS_PATH, label: t("back") }}>
      {plugin ? (
        <PluginView plugin={plugin} />
      ) : isError ? (
        <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
      ) : (
        <>
          <PluginPageHeaderSkeleton />
          <PageLayout.Content>
            <PluginsListSkeleton />
          </PageLayout.Content>
        </>
      )}
    </PluginPageFrame>
  )
}

function PluginView({ plugin }: { readonly plugin: Plugin }) {
  const t = useTranslations("Plugins.detail")
  const { id, description, icon, owner, status } = plugin
  // A plugin without an owner counts as somebody else's: undefined never equals the user's id. It
  // then has no share button, no remove action, no sharing badge and no "by" badge either.
  const isOwn = owner?.id === useAuthenticatedSession().session.user.id
  const isSharingEnabled = useIsPluginSharingEnabled()
  // The dialog is mounted only while this is true, so whatever state it holds itself is gone after
  // closing and it starts anew the next time.
  const [isSharing, setIsSharing] = useState(false)
  // Called for every plugin because hooks can't be conditional. Only the owner's menu gets to use
  // what it returns.
  const askToRemove = useAskToRemovePlugin(plugin)
  return (
    <>
      <PageLayout.Header
        leading={
          <span className="size-4">
            <PluginIcon icon={readPluginIcon(icon)} size="fill" />
          </span>
        }
      >
        <PageLayout.Header.Title>{getPluginTitle(plugin)}</PageLayout.Header.Title>
        {isOwn && isSharingEnabled && (
          <PageLayout.Header.MainActions>
            <SivoButton icon={IconUserPen} onClick={() => setIsSharing(true)}>
              {t("share")}
            </SivoButton>
          </PageLayout.Header.MainActions>
        )}
        {isOwn && (
          <PageLayout.Header.MenuActions>
            <PageLayout.Header.MenuAction icon={IconTrash} isDestructive onSelect={askToRemove}>
              {t("remove")}
            </PageLayout.Header.MenuAction>
          </PageLayout.Header.MenuActions>
        )}
        {description !== "" && <PluginPageDescription>{description}</PluginPageDescription>}
        <div className="mt-2.5 flex flex-wrap gap-1.5">
          {status !== "ready" && <SivoBadge color="orange">{t("not_ready")}</SivoBadge>}
          {isOwn && <PluginSharingBadge plugin={plugin} />}
          {owner && !isOwn && <SivoBadge>{t("by", { name: owner.name })}</SivoBadge>}
        </div>
      </PageLayout.Header>
      <PageLayout.Content>
        <PluginComponents plugin={plugin} />
      </PageLayout.Content>
      {isSharing && <PluginShareDialog pluginId={id} onClose={() => setIsSharing(false)} />}
    </>
  )
}
