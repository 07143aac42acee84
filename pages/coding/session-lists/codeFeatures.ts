import type { FeatureFlags } from "#shared/service/session.ts"

/** What an organization can have or lack on the code surface. */
export const CODE_FEATURES = [
  "session-pinning",
  "started-session-tree",
  "artifacts",
  "local-mcp-apps",
  "create-projectless-sessions",
  "workflow-fix"
] as const
export type CodeFeature = (typeof CODE_FEATURES)[number]

export interface CodeFeatureSurroundings {
  /** Null while nobody is signed in. */
  readonly featureFlags: FeatureFlags | null
  readonly offersProjectlessSessions: boolean
}

export const isCodeFeatureEnabled = (
  feature: CodeFeature,
  { featureFlags, offersProjectlessSessions }: CodeFeatureSurroundings
): boolean => featureFlags !== null && conditions[feature](featureFlags, offersProjectlessSessions)

type Condition = (flags: FeatureFlags, offersProjectlessSessions: boolean) => boolean

const conditions: Readonly<Record<CodeFeature, Condition>> = {
  // Everybody has these, until their organization switches them off.
  "session-pinning": (flags) => flags["code_session_pinning"] !== false,
  "started-session-tree": (flags) => flags["code_started_session_tree"] !== false,
  "local-mcp-apps": (flags) => flags["code_local_mcp_apps"] !== false,
  // The service says so once it can answer to them.
  artifacts: (flags) => flags["code_artifacts"] === true,
  "workflow-fix": (flags) => flags["code_workflow_fix"] === true,
  "create-projectless-sessions": (_flags, offersProjectlessSessions) => offersProjectlessSessions
}
