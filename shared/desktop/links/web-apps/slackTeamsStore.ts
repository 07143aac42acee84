import { isRecord } from "../../../helpers/values/isRecord.ts"
import { defineLocalSyncedStore } from "../../synced-store/index.ts"

/**
 * Team ids by workspace, as its web addresses name it ("acme" of acme.slack.com). Slack tells them only
 * to who is signed in, so whoever learns one writes it here.
 */
export const slackTeamsStore = defineLocalSyncedStore<Readonly<Record<string, string>>>({
  key: "slack-teams",
  scopeKey: () => "app",
  defaultValue: {},
  isValue: (stored): stored is Readonly<Record<string, string>> =>
    isRecord(stored) && Object.values(stored).every((team) => typeof team === "string")
})
