import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import type { Plugin, PluginComponent, PluginComponentRequest } from "#shared/service/plugins.ts"
import { PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { WendleMarkdown } from "../../../parts/markdown/index.ts"
import { getPluginPath, getPluginTitle } from "../../../parts/plugins/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { RouteErrorScreen, throwIfRouteReadRefused } from "../../../service/routes/index.ts"
import { getListedPlugin, pluginComponentRead, pluginRead } from "../reads.ts"
import {
  PluginPageDescription,
  PluginPageFrame,
  PluginPageHeaderSkeleton
} from "./PluginPageFrame.tsx"
import { readComponentMarkdown } from "./readComponentMarkdown.ts"

/** What a skill, a command or an agent of a plugin says. */
export function PluginComponentPage({ request }: { readonly request: PluginComponentRequest }) {
  const t = useTranslations("Plugins.detail")
  const { pluginId } = request
  const componentRead = pluginComponentRead(procedureUtils, request)
  const component = useQuery(componentRead, queryClient)
  const pluginQuery = useQuery(pluginRead(procedureUtils, pluginId), queryClient)
  const plugin = pluginQuery.data ?? getListedPlugin(procedureUtils, pluginId)
  if (!component.data) throwIfRouteReadRefused(queryClient, componentRead.queryKey)
  const readAgain = (): void => {
    void component.refetch()
    void pluginQuery.refetch()
  }
  return (
    <PluginPageFrame
      back={{
        href: getPluginPath(pluginId),
        label: plugin ? getPluginTitle(plugin) : t("back")
      }}
    >
      {component.data && plugin ? (
        <ComponentView component={component.data} plugin={plugin} />
      ) : component.isError || pluginQuery.isError ? (
        <RouteErrorScreen
          isRetrying={component.isFetching || pluginQuery.isFetching}
          onRetry={readAgain}
        />
      ) : (
        <PluginPageHeaderSkeleton />
      )}
    </PluginPageFrame>
  )
}

interface ComponentViewProps {
  readonly component: PluginComponent
  readonly plugin: Plugin
}

function ComponentView({ component, plugin }: ComponentViewProps) {
  const t = useTranslations("Plugins.detail")
  const { title, description, body } = useMemo(
    () => readComponentMarkdown(component, plugin),
    [component, plugin]
  )
  return (
    <>
      <PageLayout.Header icon={null}>
        <PageLayout.Header.Title>{title}</PageLayout.Header.Title>
        {description && <PluginPageDescription>{description}</PluginPageDescription>}
      </PageLayout.Header>
      <PageLayout.Content>
        {body ? (
          <div className="max-w-measure text-read-sm">
            <WendleMarkdown>{body}</WendleMarkdown>
          </div>
        ) : (
          <p className="text-muted">{t("no_text")}</p>
        )}
      </PageLayout.Content>
    </>
  )
}
