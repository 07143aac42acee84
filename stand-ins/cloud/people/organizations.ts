/*
 * Defines what an organization is and lists those that are there from the beginning, two written
 * here and one in halden.ts. For a newcomer, ownOrganization makes another of the same shape, with
 * a single workspace. People joins both kinds and picks from them by the roles of a person;
 * Account then finds the open workspace in the one picked.
 */
import type { FeatureFlags } from "#shared/service/session.ts"
import type { ServiceSettings } from "#shared/service/settings.ts"
import type { Workspace } from "#shared/service/workspace.ts"
import { halden } from "./halden.ts"

export interface CloudOrganization {
  /**
   * The key in a person's roles, and the name under which Account keeps what belongs to the whole
   * organization.
   */
  readonly id: string
  readonly name: string
  readonly customerId: string | null
  readonly customDomain: string | null
  readonly featureFlags: FeatureFlags
  /** What the organization has set itself. */
  readonly settings: Partial<ServiceSettings>
  /**
   * At least one is needed: Account opens the first when the person has no known place here.
   */
  readonly workspaces: readonly Workspace[]
}

/** In which somebody works alone, as everybody can who registers. */
export const ownOrganization = (id: string, name: string): CloudOrganization => ({
  id,
  name,
  customerId: null,
  customDomain: null,
  featureFlags: {},
  settings: {},
  workspaces: [{ id: `${id}-home`, name: "Home", icon: null, isDefault: true }]
})

/**
 * First in the list below, so whoever has a role here starts here until another place is stored.
 * Its id is repeated in groups.ts and has to change there too.
 */
const tidewater: CloudOrganization = {
  id: "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a01",
  name: "Tidewater Studio",
  customerId: "cus_tidewater",
  customDomain: null,
  featureFlags: {
    accelerated_answers: true,
    agents_catalog: true,
    baby_steps: true,
    code_artifacts: true,
    code_workflow_fix: true,
    cmdk_omnibar: true,
    constant_yapping: true,
    dadivud: true,
    plugin_sharing: true,
    quorvel_apps: true,
    quorvel_apps_side_panel: true,
    quorvel_apps_webmcp: true,
    unread_notifications: "sse"
  },
  settings: {},
  workspaces: [
    { id: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b1c01", name: "Studio", icon: "🌊", isDefault: true },
    {
      id: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b1c02",
      name: "Harbour site",
      icon: "⚓",
      isDefault: false
    },
    {
      id: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b1c03",
      name: "Bookkeeping",
      icon: null,
      isDefault: false
    }
  ]
}

/**
 * The group of teachers in groups.ts belongs here by a copy of this id.
 */
const nightSchool: CloudOrganization = {
  id: "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a03",
  name: "Northgate Night School",
  customerId: null,
  customDomain: null,
  // Bots take its notes, and no computer.
  featureFlags: { chat_work_migrated: true, optimus_prime: true, plugin_sharing: true },
  settings: {
    desktopRecordingEnabled: { value: false, level: "organization" },
    // Its pupils write no programs here.
    codeTabEnabled: { value: false, level: "organization" },
    oskaCodeLocalEnabled: { value: false, level: "organization" },
    oskaCodeWebEnabled: { value: false, level: "organization" }
  },
  workspaces: [
    { id: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b3c01", name: "Teachers", icon: "🎓", isDefault: true },
    {
      id: "6f1f4a0e-8f0b-4a53-8f43-0f4f0a6b3c02",
      name: "Evening class",
      icon: "🌙",
      isDefault: false
    }
  ]
}

/** What the service begins with. */
export const organizations: readonly CloudOrganization[] = [tidewater, halden, nightSchool]
