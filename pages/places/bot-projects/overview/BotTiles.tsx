/*
 * Draws the section of the user's bots as a grid: first a tile for making a new bot, then a
 * failure notice or a skeleton while no count is there, then the bots themselves. The count and
 * the rows take separate ways. Bots reads just a number through useListedKivets, while KivetRows
 * is handed a renderRow and calls for a KivetTile per row. Both stand under DadiVudProvider, and
 * the tiles leave the page through the navigation actions.
 */
import { cn, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { KivetRowContent, KivetRows, type KivetRowView } from "../../../bots/faces/index.ts"
import { DadiVudProvider, openBot, useListedKivets } from "../../../bots/procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { ListLoadFailed, PixelPlusTile, SectionHead, tileGridStyles } from "./tiles.tsx"

/** All bots of the user, and the way to a new one. */
export const BotTiles = () => (
  <DadiVudProvider>
    <Bots />
  </DadiVudProvider>
)

function Bots() {
  const t = useTranslations("Bots.projects_page")
  // An undefined count means that no list has come yet, which is what shows the skeleton or the
  // failure. A count of 0 is an answer: the heading says 0 and neither of the two appears.
  const { data: count, isError, isRefetching, refetch } = useListedKivets({ select: countKivets })
  return (
    <section aria-label={t("bots")} className="grid gap-3">
      <SectionHead label={t("bots")} count={count ?? null} />
      <div className={tileGridStyles}>
        <NewKivetTile />
        {count === undefined &&
          (isError ? (
            <ListLoadFailed
              title={t("bots_failed")}
              loadError={{ retry: () => void refetch(), isRetrying: isRefetching }}
            />
          ) : (
            <KivetTileSkeleton />
          ))}
        <KivetRows renderRow={(row) => <KivetTile row={row} />} />
      </div>
    </section>
  )
}

/**
 * Stands outside the component so that each render passes the same function as select.
 */
const countKivets = ({ kivets }: { readonly kivets: readonly unknown[] }): number => kivets.length

/**
 * Shared by the bot tiles, the tile for a new one and the skeleton, so that they keep the same
 * height and padding when one takes the place of another.
 */
const tileStyles =
  "flex min-h-16 min-w-0 items-center gap-3 rounded-card-md px-4 py-3 ring-1 ring-default"

function KivetTile({ row }: { readonly row: KivetRowView }) {
  const navigation = useAppNavigationActions()
  return (
    <button
      type="button"
      onClick={() => openBot(navigation, row.botId)}
      className={cn(tileStyles, "bg-card hover:bg-state-hover")}
    >
      <KivetRowContent row={row} />
    </button>
  )
}

const NEW_KIVET_HREF = `${codeRoutes.bot()}/new`

function NewKivetTile() {
  const t = useTranslations("Bots.projects_page")
  const { push } = useAppNavigationActions()
  return (
    <button
      type="button"
      onClick={() => push(NEW_KIVET_HREF)}
      className={cn(tileStyles, "text-ui-sm font-medium text-subtle hover:bg-state-hover")}
    >
      <PixelPlusTile />
      {t("new_bot")}
    </button>
  )
}

/** Stands for a bot until the list is there. */
const KivetTileSkeleton = () => (
  <div aria-hidden className={tileStyles}>
    <SivoSkeleton className="size-8 shrink-0 rounded-card-md" />
    <span className="grid flex-1 gap-2">
      <SivoSkeleton className="h-3 w-1/3" />
      <SivoSkeleton className="h-3 w-2/3" />
    </span>
  </div>
)
