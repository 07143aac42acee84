/*
 * Lets an editor of an agent share it with single people or groups, set a role for the whole
 * organization, and open the list of members. Both kinds of sharing go through tryToShare as soon
 * as something is chosen; there is no separate step to save. The role for people is kept here,
 * while that of the organization is read from the agent, so it changes only when the agent does.
 */
import { useState } from "react"
import type { AgentWithMembers, GrantedAgentRole } from "#shared/service/agent.ts"
import {
  SivoButton,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareDiscoveryDialog } from "../../../parts/sharing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { BuilderSection } from "../builder/BuilderSection.tsx"
import { PrincipalPicker } from "./PrincipalPicker.tsx"
import { useAgentShareData } from "./useAgentShareData.ts"
import { useShareAgent } from "./useShareAgent.ts"

const roles: readonly GrantedAgentRole[] = ["viewer", "editor"]

export interface AgentSharingCardProps {
  readonly agent: AgentWithMembers
}

/** Gives an agent to others. For those who may edit it. */
export function AgentSharingCard({ agent }: AgentSharingCardProps) {
  const t = useTranslations("Agents.sharing")
  const { user } = useAuthenticatedSession().session
  const { tryToShare } = useShareAgent(agent.id)
  const shareData = useAgentShareData(agent)
  // Applies to the next pick. Changing it later does not touch those who were already given a
  // role.
  const [role, setRole] = useState<GrantedAgentRole>("viewer")
  const [areMembersShown, setAreMembersShown] = useState(false)
  // Until the shares are known, the list is empty, so the button counts 0 members and only the
  // user is excluded from the picker.
  const { principalShares = [] } = shareData
  const owners = principalShares.filter(({ isOwner }) => isOwner)
  // Everyone but the user, other owners included. A group counts as one, however many belong to
  // it.
  const count = principalShares.filter(({ subject }) => subject.id !== user.id).length
  return (
    <BuilderSection title={t("title")}>
      <div className="flex flex-col gap-3 text-ui-sm">
        <div className="flex flex-wrap gap-2">
          <PrincipalPicker
            excludedIds={[user.id, ...owners.map(({ subject }) => subject.id)]}
            onPick={({ id, kind }) => {
              // Any kind other than group is shared as a user.
              const principalType = kind === "group" ? "group" : "user"
              tryToShare({ sharingUpdates: [{ principalType, principalId: id, role }] })
            }}
          />
          <RoleSelect
            label={t("role")}
            value={role}
            onValueChange={(chosen) => chosen && setRole(chosen)}
          />
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="min-w-40 flex-1">{t("organization")}</span>
          <RoleSelect
            hasNone
            label={t("organization_role")}
            value={agent.orgSharing}
            onValueChange={(orgSharing) => tryToShare({ orgSharing })}
          />
        </div>
        <SivoButton
          variant="secondary"
          className="self-start"
          onClick={() => setAreMembersShown(true)}
        >
          {agent.orgSharing ? t("members_all") : t("members", { count })}
        </SivoButton>
        {areMembersShown && (
          <ShareDiscoveryDialog open onOpenChange={setAreMembersShown} context={shareData} />
        )}
      </div>
    </BuilderSection>
  )
}

interface RoleSelectProps {
  readonly label: string
  readonly value: GrantedAgentRole | null
  readonly onValueChange: (role: GrantedAgentRole | null) => void
  /** Whether nobody has to have a role. */
  readonly hasNone?: boolean
}

/**
 * The select works with strings, so null travels as "none" and is turned back on the way out.
 * Without hasNone, that entry is not offered.
 */
function RoleSelect({ label, value, onValueChange, hasNone = false }: RoleSelectProps) {
  const t = useTranslations("Agents.sharing")
  return (
    <SivoSelect
      value={value ?? "none"}
      onValueChange={(chosen) => {
        // Only "viewer" and "editor" are found; "none" becomes null.
        const role = roles.find((role) => role === chosen) ?? null
        // Reports real changes only. With the value "viewer", choosing "none" reports null, and
        // choosing "viewer" again reports nothing. An empty choice is ignored, so that it does not
        // pass for "none" and withdraw the role.
        if (chosen && role !== value) onValueChange(role)
      }}
    >
      <SivoSelectTrigger aria-label={label} className="w-38 shrink-0" />
      <SivoSelectContent>
        {hasNone && <SivoSelectItem value="none">{t("private")}</SivoSelectItem>}
        {roles.map((role) => (
          <SivoSelectItem key={role} value={role}>
            {t(`roles.${role}`)}
          </SivoSelectItem>
        ))}
      </SivoSelectContent>
    </SivoSelect>
  )
}
