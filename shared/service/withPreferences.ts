/*
 * Merges one connector's update into a copy of the preferences; the given object stays untouched.
 */
import type { ConnectorPreferences, ConnectorPreferencesUpdate } from "./connectors.ts"

/** What a person prefers after a change. What it doesn't name stays. */
export function withPreferences(
  preferences: ConnectorPreferences,
  { connectorId, isEnabled, tools = [] }: ConnectorPreferencesUpdate
): ConnectorPreferences {
  const known = preferences[connectorId] ?? { isEnabled: null, toolPreferences: {} }
  const chosen = tools.map(({ functionName, permission }) => [functionName, permission] as const)
  // Only undefined keeps the known `isEnabled`; null overwrites it. If `tools` names a function
  // twice, the last permission wins.
  return {
    ...preferences,
    [connectorId]: {
      isEnabled: isEnabled === undefined ? known.isEnabled : isEnabled,
      toolPreferences: { ...known.toolPreferences, ...Object.fromEntries(chosen) }
    }
  }
}
