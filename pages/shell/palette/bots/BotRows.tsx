/*
 * Lists bots in the palette, with a row for making a new one. The list is read through a hook that
 * runs below a provider, so the page and the joint search each consist of an outer component that
 * provides and an inner one that reads. Both inner ones take the same entities.
 */
import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import { IconBotPlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { avatarLookOf, KivetAvatar } from "../../../bots/faces/index.ts"
import { DadiVudProvider, openBot, useListedKivets } from "../../../bots/procedures/index.ts"
import { codeRoutes } from "../../../service/navigation/index.ts"
import type { PaletteSource, SearchProps, SourceProps } from "../PaletteSource.ts"
import { TitledPage, TitledSearch, type TitledEntities } from "../rows/TitledEntities.tsx"

/** The way to a new bot, and all that there are. */
function useBotEntities({ onOpen }: SourceProps): TitledEntities {
  const t = useTranslations("Bots.sidebar")
  const { data } = useListedKivets()
  // Until the list is there, or if it can't be had, the row for a new bot stands alone.
  const bots = (data?.kivets ?? []).map((kivet) => ({
    id: kivet.botId,
    title: kivet.name,
    // Who doesn't remember a name looks for a bot.
    keywords: [t("bots")],
    icon: (
      <KivetAvatar
        botId={kivet.botId}
        name=""
        size="tab"
        state="idle"
        isStill
        seed={kivet.avatarSeed ?? 0}
        look={avatarLookOf(kivet)}
      />
    ),
    // The palette's own way of opening is handed over as "push", so going to a bot closes the
    // palette as well.
    onSelect: () => openBot({ push: onOpen }, kivet.botId)
  }))
  const newBot = {
    id: "new",
    title: t("new_bot"),
    icon: <IconBotPlus aria-hidden size={16} />,
    onSelect: () => onOpen(`${codeRoutes.bot()}/new`)
  }
  return { source: "bots", heading: t("bots"), entities: [newBot, ...bots] }
}

const AllBots = (props: SourceProps) => (
  <DadiVudProvider>
    <BotPage {...props} />
  </DadiVudProvider>
)

/**
 * Kept apart from AllBots because a component can't read from a provider that it draws itself.
 */
const BotPage = (props: SourceProps) => (
  <TitledPage {...useBotEntities(props)} search={props.search} />
)

const BotSearch = (props: SearchProps) => (
  <DadiVudProvider>
    <FoundBots {...props} />
  </DadiVudProvider>
)

/**
 * Takes "children" out first: it is the function that receives what was found, and no part of what
 * the entities need.
 */
const FoundBots = ({ children, ...props }: SearchProps) => (
  <TitledSearch {...useBotEntities(props)} search={props.search}>
    {children}
  </TitledSearch>
)

export const botSource = {
  name: "bots",
  prefix: "+",
  // Judged by the session alone; where this is false, the source is not offered.
  isOffered: ({ session }) => opensDadiVud(session),
  Page: AllBots,
  Search: BotSearch
} as const satisfies PaletteSource
