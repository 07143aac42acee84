/*
 * Lists connectors in two groups under one search: those of the shared source, which a press
 * switches on or off for the chat, and those still to be connected, where a press leads to the
 * connection. A query of its own supplies the second group and the order of both. The choice lives
 * in the form and is changed through the integrations context. The menu's state supplies the way
 * to a connection, for a listed connector or a new one.
 */
import { useQuery } from "@tanstack/react-query"
import { useMemo } from "react"
import { useFormContext, useWatch } from "react-hook-form"
import { getConnectorAuthFlow } from "#shared/records/connectors/authFlow.ts"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { IconPlus, ListPages } from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { getLocalizedConnectorName, sortIntegrations } from "../../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { useIntegrationsContext } from "../../chips/chipContexts.ts"
import { useChatInputSurroundings } from "../../form/ChatInputContext.ts"
import type { ChatInputRecord } from "../../input-data/ChatInputRecord.ts"
import { isSettingWrite } from "../../settings/ChatInputSettings.ts"
import { ChatInputLargeListItem } from "../list/ChatInputLargeListItem.tsx"
import { ChatInputList } from "../list/ChatInputList.tsx"
import { normalizeConnectorSearchItems } from "../normalizeSearchItems.ts"
import { SlashCommandItemIcon } from "../SlashCommandItemIcon.tsx"
import { useChatInputSettingsMenu } from "./ChatInputSettingsMenuProvider.tsx"
import { IntegrationConnectTailIcon } from "./IntegrationConnectTailIcon.tsx"
import { SearchedList } from "./SearchedList.tsx"
import type { ListSubmenuProps } from "./SubmenuContent.tsx"

/**
 * The connectors that the assistant can use, then those that the user could connect. Where the assistant
 * picks its connectors itself, the first are there to be seen.
 */
export function ConnectorsSubmenu({ source, hasAutoFocus }: ListSubmenuProps) {
  const t = useTranslations("Chat.integrations")
  // Without write access the rows of the first group are all checked and fixed, and a note above
  // the list says why.
  const isChangeable = isSettingWrite(useChatInputSurroundings().settings.connectors)
  const { changeIntegrations } = useIntegrationsContext()
  const { control } = useFormContext<ChatInputRecord>()
  const chosen = useWatch({ control, name: "connectors" })
  const { openConnector } = useChatInputSettingsMenu()
  const { placeOf, unconnected } = useChatConnectors()
  // Filtering has already made a new array. Connectors that the query doesn't know share the last
  // place and keep their order among themselves.
  const connected = source.items
    .filter((item) => item.type === "connector")
    .toSorted((a, b) => placeOf(a.id) - placeOf(b.id))
  // The loading state and the retry are those of the shared source. They show only while both
  // groups are empty, so connectors from the query can stand here before the source has answered.
  return (
    <SearchedList
      items={[...connected, ...unconnected.items]}
      read={source.reads.connector}
      hasAutoFocus={hasAutoFocus}
      hasCompactIcons
      filters={
        !isChangeable &&
        connected.length > 0 && (
          <p className="shrink-0 px-3 pt-1 pb-1.5 text-ui-xs text-subtle">
            {t("chosen_by_itself")}
          </p>
        )
      }
      footer={
        <ChatInputLargeListItem
          isCompact
          icon={
            <span className="grid size-6 shrink-0 place-items-center text-subtle">
              <IconPlus aria-hidden size={16} />
            </span>
          }
          name={t("add")}
          onSelect={() => openConnector(null)}
        />
      }
    >
      {(connectors) => (
        <ChatInputList>
          <ListPages items={connectors} getKey={({ id }) => id}>
            {(item) => {
              const { id, name } = item
              const icon = <SlashCommandItemIcon item={item} />
              // A hit means that the row is an offer: it gets the connect mark and opens the
              // connection with the full record, which the search item doesn't carry.
              const record = unconnected.byId.get(id)
              if (record) {
                return (
                  <ChatInputLargeListItem
                    isCompact
                    icon={icon}
                    name={name}
                    tail={<IntegrationConnectTailIcon />}
                    onSelect={() => openConnector(record)}
                  />
                )
              }
              const { iconUrl } = item.data
              // Taking this connector out answers two questions at once. With a and b chosen, the
              // row of b leaves [a]; 1 is less than 2, so it is on, and a press passes [a]. The
              // row of c leaves both, so it is off, and a press passes [a, b, c].
              const others = chosen.filter((connector) => connector.id !== id)
              const isOn = others.length < chosen.length
              // The icon's key is left out altogether when there is no address, instead of being
              // stored as null.
              const connector = { id, name, ...(iconUrl && { iconUrl }) }
              return (
                <ChatInputLargeListItem
                  isCompact
                  icon={icon}
                  name={name}
                  isSelected={!isChangeable || isOn}
                  isFixed={!isChangeable}
                  // The menu stays open: one press seldom is all.
                  onSelect={() => changeIntegrations(isOn ? others : [...others, connector])}
                />
              )
            }}
          </ListPages>
        </ChatInputList>
      )}
    </SearchedList>
  )
}

/** How the service's connectors follow each other, and those that it can't call yet, or not any more. */
function useChatConnectors() {
  const locale = useLocale()
  // An answer counts as fresh for a minute, so opening the submenu again within that time doesn't
  // ask the service anew.
  const { data } = useQuery(
    procedureUtils.integrations.listForChat.queryOptions(undefined, { staleTime: 60_000 }),
    queryClient
  )
  return useMemo(() => {
    // Until there is data the list is empty: nothing is offered, and every connector gets place 0,
    // which leaves the source's order as it was.
    const sorted = sortIntegrations(data?.items ?? [], locale)
    const places = new Map(sorted.map(({ id }, place) => [id, place]))
    // Filtered after sorting, so the offers follow the same order as the connected ones.
    const connectors = sorted.filter(isConnectable)
    return {
      // An unknown id gets the number after the last place: with three connectors at 0 to 2 it
      // gets 3.
      placeOf: (id: string) => places.get(id) ?? places.size,
      unconnected: {
        byId: new Map(connectors.map((connector) => [connector.id, connector])),
        items: normalizeConnectorSearchItems(
          connectors.map((connector) => ({
            id: connector.id,
            dbName: connector.name,
            displayName: getLocalizedConnectorName(connector, locale),
            iconUrl: connector.icon_url ?? null
          }))
        )
      }
    }
  }, [data, locale])
}

/**
 * An offer makes sense only if the connector can't be called yet, nothing blocks it, and there is
 * a way of signing in that is supported.
 */
const isConnectable = ({ computedInfo, supported_auth_methods }: Connector): boolean =>
  !computedInfo.canCallConnector &&
  !computedInfo.blockedBy &&
  getConnectorAuthFlow(supported_auth_methods) !== "unsupported"
