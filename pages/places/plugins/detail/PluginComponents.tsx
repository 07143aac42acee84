import {
  PLUGIN_COMPONENT_LISTS,
  pluginComponentKinds
} from "#shared/records/plugins/pluginComponentKinds.ts"
import type { Plugin } from "#shared/service/plugins.ts"
import {
  LongSections,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { getPluginComponentPath } from "../pluginPaths.ts"

/** What a plugin brings along, by kind. */
export function PluginComponents({ plugin }: { readonly plugin: Plugin }) {
  const t = useTranslations("Plugins.detail.kinds")
  const { push } = useAppNavigationActions()
  return (
    <LongSections
      sections={pluginComponentKinds.map((kind) => ({
        key: kind,
        title: t(kind),
        items: plugin[PLUGIN_COMPONENT_LISTS[kind]].map((component) => ({ ...component, kind }))
      }))}
      renderRow={({ kind, name, description }) => (
        <SivoListItem
          separator={false}
          onClick={() => push(getPluginComponentPath(plugin.id, kind, name))}
        >
          <SivoListItemContent direction="column">
            <SivoListItemLabel>{name}</SivoListItemLabel>
            {description !== "" && (
              <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
            )}
          </SivoListItemContent>
        </SivoListItem>
      )}
    />
  )
}
