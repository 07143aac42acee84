/*
 * Lets a message at the code home be addressed to a bot, and shows that bot beside the composer.
 * HomeKivetMenu offers the bots that can be called and puts the picked one into the message as a
 * mention chip. HomeKivetPortrait reads the chips back out of the message and draws the first bot,
 * so the message itself is the one link between the two.
 */
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { avatarLookOf, KivetAvatar } from "../../../../bots/faces/index.ts"
import { DadiVudProvider, useListedKivets } from "../../../../bots/procedures/index.ts"
import {
  ComposerMentionMenu,
  EMPTY_SLASH_NODE_ATTRS,
  KIVET_MENTION_SUBTYPE,
  KivetMentionPortrait,
  useMentionTrigger,
  type MentionTrigger
} from "../../../../talk/composer/index.ts"
import { readKivetMentions } from "./kivetMessage.ts"

/** Behind "@" at the code home: bots that take the message in place of a new session. */
export const HomeKivetMenu = () => (
  <DadiVudProvider>
    <Menu />
  </DadiVudProvider>
)

/**
 * KivetOptions is mounted just while a mention is being typed, so its hooks don't run before that.
 */
function Menu() {
  const trigger = useMentionTrigger()
  return trigger && <KivetOptions trigger={trigger} />
}

function KivetOptions({ trigger }: { readonly trigger: MentionTrigger }) {
  const t = useTranslations("Code.home")
  const { data } = useListedKivets()
  // An empty query is contained in every name, so a bare "@" offers all bots that can be called.
  const query = trigger.query.trim().toLocaleLowerCase()
  const options = (data?.kivets ?? []).filter(
    (kivet) => canBeCalled(kivet) && kivet.name.toLocaleLowerCase().includes(query)
  )
  return (
    <ComposerMentionMenu
      trigger={trigger}
      label={t("kivets")}
      rows={options.map((kivet) => ({
        key: kivet.botId,
        icon: <Face kivet={kivet} />,
        label: kivet.name,
        meta: kivet.role ?? kivet.whatItsFor ?? ""
      }))}
      emptyText={null}
      onPick={(place) => {
        // The rows are made from options in the same order, so the picked place is a valid index
        // here.
        const { botId, name } = options[place]!
        trigger.pick({
          ...EMPTY_SLASH_NODE_ATTRS,
          subType: KIVET_MENTION_SUBTYPE,
          selectedValue: botId,
          selectedLabel: name
        })
      }}
    />
  )
}

/** One that is still being set up has nobody to read it. */
const canBeCalled = ({ status, hireStatus }: ListedKivet): boolean =>
  status !== "unavailable" && hireStatus !== "draft" && hireStatus !== "archived"

/**
 * The name is left empty because the row or the portrait around the face already says it. The seed
 * is left out, not passed as undefined, where a bot has none.
 */
const Face = ({ kivet }: { readonly kivet: ListedKivet }) => (
  <KivetAvatar
    botId={kivet.botId}
    name=""
    size="row"
    state="idle"
    isStill
    look={avatarLookOf(kivet)}
    {...(kivet.avatarSeed !== undefined && { seed: kivet.avatarSeed })}
  />
)

/** Who will read the message, beside it. */
export const HomeKivetPortrait = () => (
  <DadiVudProvider>
    <KivetMentionPortrait
      renderPortrait={(message) => {
        // Just the first bot mentioned reads the message, so later ones get no portrait.
        const [botId] = readKivetMentions(message).ids
        // The key mounts a new Portrait when the bot changes, which makes the face slide in again.
        return botId !== undefined && <Portrait key={botId} botId={botId} />
      }}
    />
  </DadiVudProvider>
)

function Portrait({ botId }: { readonly botId: string }) {
  const t = useTranslations("Code.home")
  const { data } = useListedKivets()
  const kivet = data?.kivets.find((row) => row.botId === botId)
  // Also covers the time before the list has loaded.
  if (!kivet) return null
  const label = t("to_kivet", { name: kivet.name })
  return (
    <span
      role="img"
      aria-label={label}
      title={label}
      data-testid="kivet-composer-portrait"
      className="shrink-0 overflow-hidden px-1"
    >
      <span className="block motion-safe:transition-transform motion-safe:duration-[420ms] motion-safe:ease-out motion-safe:starting:translate-y-full">
        <Face kivet={kivet} />
      </span>
    </span>
  )
}
