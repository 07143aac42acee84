/*
 * Draws one plugin as a list item that opens its page when clicked. `memo` spares a redraw as long
 * as `plugin` and `push` are the same references as before, so a caller that makes either anew on
 * each render loses the benefit.
 */
import { memo } from "react"
import type { Plugin } from "#shared/service/plugins.ts"
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading
} from "../../../base/design-system/index.ts"
import {
  getPluginPath,
  getPluginTitle,
  PluginIcon,
  readPluginIcon
} from "../../../parts/plugins/index.ts"

export interface PluginRowProps {
  readonly plugin: Plugin
  /**
   * Handed in by the list, so that the row calls no navigation hook itself and is drawn again for
   * changed props only.
   */
  readonly push: (href: string) => void
}

/** Leads to the page of a plugin. Scrolling draws only those that come into sight. */
export const PluginRow = memo(function PluginRow({ plugin, push }: PluginRowProps) {
  const { id, description, icon } = plugin
  return (
    <SivoListItem separator={false} onClick={() => push(getPluginPath(id))}>
      <SivoListItemLeading isFramed>
        <span className="size-4">
          <PluginIcon icon={readPluginIcon(icon)} size="fill" />
        </span>
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{getPluginTitle(plugin)}</SivoListItemLabel>
        {description !== "" && (
          <SivoListItemDescription className="truncate">{description}</SivoListItemDescription>
        )}
      </SivoListItemContent>
    </SivoListItem>
  )
})
