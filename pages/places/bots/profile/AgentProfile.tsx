/*
 * Shows the bot's name as a heading that opens a popover with its profile. The popover's content
 * is mounted while it is open and keyed by bot, so local state such as a half-written name starts
 * afresh on each opening and when the page turns to another bot. Inside, settings are derived once
 * from the page host's state and handed down, while the identity part switches between a name row
 * and a full form. Both of these save through the same hook. The close callback goes down to the
 * recent activity, which calls it once something there has been opened.
 */
import { useState } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import {
  SivoButton,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  KivetAvatar,
  kivetAvatarLook,
  useChonkNames,
  useKivetAvatarLook,
  useKivetAvatarSeed,
  type KivetAvatarProps
} from "../../../bots/faces/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { useBotFace } from "../page/useBotFace.ts"
import { Section } from "../panels/Section.tsx"
import { AppsSection } from "./AppsSection.tsx"
import { CustomiseForm } from "./CustomiseForm.tsx"
import { NameRow } from "./NameRow.tsx"
import { PluginsSection } from "./PluginsSection.tsx"
import { ProfileRecentActivity } from "./ProfileRecentActivity.tsx"
import { ProfileSection, QuietLine } from "./ProfileSection.tsx"
import { toChonkSettingsData } from "./settingsData.ts"
import { useAgentProfileCopy } from "./useProfileCopy.ts"
import { useSaveKivet } from "./useSaveKivet.ts"

/** Who a bot is: its name leads to all that it may do. */
export function AgentProfile() {
  const copy = useAgentProfileCopy()
  const { botId, state } = useBotPageHost()
  // The open state is held here rather than inside the popover, because the content has to be able
  // to close it too.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <AgentProfileTrigger />
      <SivoPopoverContent
        align="start"
        aria-label={copy.about(state.botName)}
        onEscapeKeyDown={(event) => {
          // Whoever is writing leaves only the form.
          if (event.target instanceof Element && event.target.closest("form"))
            event.preventDefault()
        }}
        className="grid max-h-(--radix-popover-content-available-height) w-96 gap-5 overflow-auto p-4"
      >
        {isOpen && <Profile key={botId} onClose={() => setIsOpen(false)} />}
      </SivoPopoverContent>
    </SivoPopover>
  )
}

/**
 * The button sits within the heading, and `asChild` makes it the trigger itself, so no second
 * button is wrapped round it.
 */
function AgentProfileTrigger() {
  const copy = useAgentProfileCopy()
  const { botName } = useBotPageHost().state
  return (
    <h1 className="min-w-0">
      <SivoPopoverTrigger asChild>
        <button
          type="button"
          title={copy.about(botName)}
          className="flex max-w-full items-center gap-2 rounded-control px-1.5 py-1 text-ui-sm font-medium hover:bg-state-hover"
        >
          <ProfileFace size="tab" />
          <bdi className="truncate">{botName}</bdi>
        </button>
      </SivoPopoverTrigger>
    </h1>
  )
}

/**
 * Reads seed, look and face state by the host's bot id, so the small face in the heading and the
 * larger one in the profile stay alike after a change.
 */
function ProfileFace({ size }: Pick<KivetAvatarProps, "size">) {
  const { botId } = useBotPageHost()
  return (
    <KivetAvatar
      botId={botId}
      name=""
      size={size}
      seed={useKivetAvatarSeed(botId)}
      look={useKivetAvatarLook(botId)}
      state={useBotFace()}
    />
  )
}

function Profile({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslations("Bots.profile")
  const copy = useAgentProfileCopy()
  const { botId, state } = useBotPageHost()
  // The second argument tells whether this is the chief. A null `job` or a missing `runsOn` leaves
  // out its block with the title, so no empty heading is drawn.
  const data = toChonkSettingsData(state, botId === OSKA_BOT_ID, t)
  const { job, runsOn, computerCount } = data
  return (
    <>
      <Identity />
      {job !== null && <ProfileSection title={t("job")}>{job}</ProfileSection>}
      <ProfileRecentActivity onClose={onClose} />
      <Section title={copy.advancedSettings} isInitiallyOpen={false}>
        <div className="grid gap-5 pt-3">
          {runsOn && (
            <ProfileSection title={t("runs_on")}>
              {runsOn.model} <span className="text-muted">· {runsOn.workspace}</span>
              {runsOn.why !== null && <QuietLine text={runsOn.why} />}
            </ProfileSection>
          )}
          <AppsSection data={data} />
          <PluginsSection />
          <QuietLine text={t("computers", { count: computerCount })} />
        </div>
      </Section>
    </>
  )
}

/** The bot's face and name. Both can be changed here. */
function Identity() {
  const t = useTranslations("Bots.profile")
  const { botId, state } = useBotPageHost()
  const save = useSaveKivet()
  const names = useChonkNames()
  const [isCustomising, setIsCustomising] = useState(false)
  const seed = useKivetAvatarSeed(botId)
  // The form needs a definite look to start from and compare with, so a bot without a stored one
  // gets the look computed from its id and seed.
  const look = useKivetAvatarLook(botId) ?? kivetAvatarLook(botId, seed)
  const isChief = botId === OSKA_BOT_ID
  // The bot's own name is left out of `otherNames`, or keeping it would count as a clash. With ids
  // 1 and 2 named Ada and Bo, bot 1 gets only Bo.
  const identity = {
    name: state.botName,
    otherNames: [...names].flatMap(([id, name]) => (id === botId ? [] : name))
  }
  // The form replaces the row instead of hiding it. Closing therefore unmounts it and drops its
  // draft, and the next opening starts from the current name and look.
  if (isCustomising) {
    return (
      <CustomiseForm
        {...identity}
        botId={botId}
        look={look}
        onSave={save}
        onClose={() => setIsCustomising(false)}
      />
    )
  }
  return (
    <div className="grid gap-3">
      <div className="flex items-center gap-3">
        <ProfileFace size="hover" />
        <NameRow {...identity} isChief={isChief} onRename={(name) => save({ name })} />
      </div>
      {/* The chief always looks the same. */}
      {!isChief && (
        <SivoButton
          variant="secondary"
          size="sm"
          className="justify-self-start"
          onClick={() => setIsCustomising(true)}
        >
          {t("customise")}
        </SivoButton>
      )}
    </div>
  )
}
