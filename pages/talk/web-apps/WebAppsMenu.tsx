/*
 * Offers the web apps of the catalog in a dropdown menu and opens the chosen one for the current
 * chat. The choice is stored under the conversation's name, by which the panel beside the chat
 * finds it.
 */
import { useQuery } from "@tanstack/react-query"
import {
  IconLayers,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuTrigger
} from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { appsCatalogRead } from "../../parts/web-apps/index.ts"
import { procedureUtils } from "../../service/query/index.ts"
import { useChat } from "../conversation/index.ts"
import { openWebApp } from "./openWebApps.ts"

/** In the chat's title bar: opens one of the service's web apps beside the chat. */
export function WebAppsMenu() {
  const t = useTranslations("Chat.web_apps")
  const { name } = useChat().conversation
  const { data: entries = [] } = useQuery(appsCatalogRead(procedureUtils))
  // While the catalog loads, or if its first read fails, the list is empty as well, so the button
  // appears only once there is something to choose.
  if (entries.length === 0) return null
  // The button's own auto margin pushes it to the end of the bar. After a sibling that has one
  // already it gives it up, or the free space would be split between the two.
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          mode="icon-only"
          icon={IconLayers}
          aria-label={t("open")}
          className="ms-auto [.ms-auto~&]:ms-0"
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {entries.map((entry) => (
          <SivoDropdownMenuItem key={entry.id} onClick={() => openWebApp(name, entry)}>
            <span className="block max-w-60 truncate">
              <bdi>{entry.title}</bdi>
            </span>
          </SivoDropdownMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
