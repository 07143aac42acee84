/*
 * Builds a complete session. The merge is shallow: a changed `organization` must be given whole,
 * with its `featureFlags`.
 */
import type { UserSession } from "#shared/service/session.ts"

export const aSession = (change: Partial<UserSession> = {}): UserSession => ({
  user: { id: "nora", name: "Nora Lindqvist", email: "nora@tidewater.test", isQuorvelTeam: false },
  organization: { id: "tidewater", name: "Tidewater Studio", featureFlags: {} },
  workspace: { id: "studio", name: "Studio", icon: "🌊" },
  ...change
})
