import { useRef, useState, type ReactNode } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import {
  SivoButton,
  SivoField,
  SivoInput,
  SivoPopover,
  SivoPopoverContent,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  activeChonkState,
  ChonkLookPicker,
  kivetAvatarAxesOf,
  KivetAvatar,
  kivetAvatarLook,
  liveChonkOf,
  useChonkNames,
  useKivetAvatarLook,
  useKivetAvatarSeed,
  useNow,
  type KivetLook
} from "../../../bots/faces/index.ts"
import { useDadiVudClient } from "../../../bots/procedures/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { AppsSection } from "./AppsSection.tsx"
import { nameProblemOf, saveFailureOf, writtenName, type SaveFailure } from "./names.ts"
import { PluginsSection } from "./PluginsSection.tsx"
import { RecentActivity } from "./RecentActivity.tsx"
import { useAgentProfileCopy } from "./useProfileCopy.ts"
import { useShowKivetAs } from "./useShowKivetAs.ts"

/** Who a bot is: its name leads to all that it may do. */
export function AgentProfile() {
  const copy = useAgentProfileCopy()
  const { botId, state } = useBotPageHost()
  const [isOpen, setIsOpen] = useState(false)
  const { botName } = state
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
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
      <SivoPopoverContent
        align="start"
        aria-label={copy.about(botName)}
        className="grid max-h-(--radix-popover-content-available-height) w-96 gap-5 overflow-auto p-4"
      >
        {isOpen && <Profile key={botId} onClose={() => setIsOpen(false)} />}
      </SivoPopoverContent>
    </SivoPopover>
  )
}

function ProfileFace({ size }: { readonly size: "tab" | "hover" }) {
  const { botId, state } = useBotPageHost()
  const now = useNow()
  return (
    <KivetAvatar
      botId={botId}
      name=""
      size={size}
      seed={useKivetAvatarSeed(botId)}
      look={useKivetAvatarLook(botId)}
      state={activeChonkState(liveChonkOf(state, now), now)}
    />
  )
}

function Profile({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslations("Bots.profile")
  const { botId, state } = useBotPageHost()
  const isChief = botId === OSKA_BOT_ID
  const job = isChief ? t("chief_job") : state.role
  const { modelChoice } = state
  return (
    <>
      <Identity isChief={isChief} />
      {job?.trim() && <Section title={t("job")}>{job}</Section>}
      {modelChoice && (
        <Section title={t("runs_on")}>
          {modelChoice.label}
          <WhyRunsOn />
        </Section>
      )}
      <AppsSection isChief={isChief} />
      <PluginsSection />
      <Section title={null}>{t("computers", { count: state.clients.length })}</Section>
      <RecentActivity onClose={onClose} />
    </>
  )
}

interface SectionProps {
  readonly title: string | null
  readonly children: ReactNode
}

export const Section = ({ title, children }: SectionProps) => (
  <section aria-label={title ?? undefined} className="grid gap-1 text-ui-sm">
    {title !== null && <h2 className="text-ui-xs font-medium text-subtle">{title}</h2>}
    <div className="wrap-anywhere">{children}</div>
  </section>
)

/** Nothing where the bot has the model that its user wants. */
function WhyRunsOn() {
  const t = useTranslations("Bots.profile")
  const { state } = useBotPageHost()
  const { label, workspaceName, reason, preferredLabel, provider } = state.modelChoice!
  if (reason === "preferred" || reason === "not_in_catalog" || reason === "user_picked") return null
  const shared = {
    workspace: workspaceName ?? t("your_workspace"),
    bot: state.botName,
    model: label
  }
  return (
    <p className="text-ui-xs text-muted">
      {reason === "preferred_not_served" && preferredLabel && provider
        ? t("why.preferred_not_served", { ...shared, preferred: preferredLabel, provider })
        : t("why.unchecked", shared)}
    </p>
  )
}

type Step =
  | { readonly kind: "resting" | "dressing" }
  | { readonly kind: "naming"; readonly draft: string }

/** The bot's face and name. Both can be changed here. */
function Identity({ isChief }: { readonly isChief: boolean }) {
  const t = useTranslations("Bots.profile")
  const { botId, state } = useBotPageHost()
  const { kivets } = useDadiVudClient()
  const showAs = useShowKivetAs(botId)
  const names = useChonkNames()
  const [step, setStep] = useState<Step>({ kind: "resting" })
  const [isSaving, setIsSaving] = useState(false)
  const [failure, setFailure] = useState<SaveFailure | null>(null)
  const field = useRef<HTMLInputElement>(null)
  const seed = useKivetAvatarSeed(botId)
  const look = useKivetAvatarLook(botId) ?? kivetAvatarLook(botId, seed)
  const draft = step.kind === "naming" ? step.draft : ""
  const others = [...names].flatMap(([id, name]) => (id === botId ? [] : name))
  const problem = step.kind === "naming" ? nameProblemOf(draft, others, isChief) : null

  const save = async (change: { name?: string; look?: KivetLook }): Promise<boolean> => {
    setIsSaving(true)
    setFailure(null)
    const takeBack = showAs(change)
    try {
      const { name, look: picked } = change
      await kivets.update.mutate({
        botId,
        ...(name !== undefined && { name }),
        ...(picked && { look: { ...picked } })
      })
      return true
    } catch (error) {
      takeBack()
      setFailure(saveFailureOf(error, change.name ?? state.botName))
      return false
    } finally {
      setIsSaving(false)
    }
  }
  const rename = async (): Promise<void> => {
    if (problem || isSaving) return
    if (await save({ name: draft.trim() })) setStep({ kind: "resting" })
    else field.current?.focus()
  }
  const shownProblem = failure?.kind === "name" ? failure.problem : draft === "" ? null : problem
  return (
    <div className="grid gap-3">
      <div className="flex items-center gap-3">
        <ProfileFace size="hover" />
        {step.kind === "naming" ? (
          <form
            className="flex min-w-0 flex-1 items-end gap-2"
            onSubmit={(event) => {
              event.preventDefault()
              void rename()
            }}
          >
            <SivoField
              label={t("name")}
              error={
                shownProblem &&
                t(`name_problem.${shownProblem}`, { name: writtenName(draft, others) })
              }
            >
              <SivoInput
                ref={field}
                autoFocus
                dir="auto"
                value={draft}
                onChange={({ target }) => {
                  setFailure(null)
                  setStep({ kind: "naming", draft: target.value })
                }}
                onKeyDown={(event) => {
                  if (event.key !== "Escape") return
                  event.stopPropagation()
                  setStep({ kind: "resting" })
                }}
              />
            </SivoField>
            <SivoButton type="submit" isLoading={isSaving} isDisabled={problem !== null}>
              {t("save")}
            </SivoButton>
          </form>
        ) : (
          <>
            <bdi className="min-w-0 flex-1 truncate font-medium">{state.botName}</bdi>
            <SivoButton
              variant="ghost"
              size="sm"
              onClick={() => setStep({ kind: "naming", draft: state.botName })}
            >
              {t("rename")}
            </SivoButton>
          </>
        )}
      </div>
      {failure && failure.kind !== "name" && (
        <p role="alert" className="text-ui-xs text-danger">
          {t(failure.kind === "updating" ? "updating" : "save_failed")}
        </p>
      )}
      {step.kind === "dressing" && (
        <ChonkLookPicker
          botId={botId}
          name={state.botName}
          axes={kivetAvatarAxesOf(botId)}
          look={look}
          isLocked={isSaving}
          onPick={(picked) => void save({ look: picked })}
        />
      )}
      {/* The chief always looks the same. */}
      {!isChief && (
        <SivoButton
          variant="secondary"
          size="sm"
          className="justify-self-start"
          onClick={() => setStep({ kind: step.kind === "dressing" ? "resting" : "dressing" })}
        >
          {t(step.kind === "dressing" ? "look_done" : "customise")}
        </SivoButton>
      )}
    </div>
  )
}
