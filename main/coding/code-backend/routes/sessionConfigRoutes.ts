/*
 * Sends each configuration route to the local backend or to the cloud. Lists go by the `hostKind`
 * of the input, and the two session setters by where the session lives. Agents are always asked of
 * the cloud, while the skills and plugins of the host are always handled here and have no cloud to
 * fall back on.
 */
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { requireLocalCode } from "./requireLocalCode.ts"
import type { SessionSources } from "./sessionSources.ts"

type Routes = CodeImplementation<CodeContract["sessionConfig"]>

/** What sessions run with: models, rights, skills, plugins. */
export function createSessionConfigRoutes(sources: SessionSources): Routes {
  // A failed lookup rejects the whole route. It doesn't count as "not here", which would send the
  // change to the cloud.
  const isHere = async (ctx: CodeRequestContext, sessionId: string): Promise<boolean> =>
    (await sources.target(ctx, sessionId)).type === "local"

  return {
    // Any host kind other than "local" goes to the cloud, and the local backend isn't asked for
    // then.
    listModels: async ({ callCloud, ctx, input }) =>
      input.hostKind === "local" ? (await config(ctx)).listModels(input) : callCloud(),
    listApprovalPolicies: async ({ callCloud, ctx, input }) =>
      input.hostKind === "local" ? (await config(ctx)).listApprovalPolicies(input) : callCloud(),
    listSkills: async ({ callCloud, ctx, input }) =>
      input.hostKind === "local" ? (await config(ctx)).listSkills(input) : callCloud(),
    // The session is looked up first, and the local backend is asked for only if it lives here.
    setModel: async ({ callCloud, ctx, input }) =>
      (await isHere(ctx, input.sessionId)) ? (await config(ctx)).setModel(input) : callCloud(),
    setApprovalPolicy: async ({ callCloud, ctx, input }) =>
      (await isHere(ctx, input.sessionId))
        ? (await config(ctx)).setApprovalPolicy(input)
        : callCloud(),
    getAgentByName: ({ callCloud }) => callCloud(),
    listAgents: ({ callCloud }) => callCloud(),

    listHostSkills: async ({ ctx }) => (await config(ctx)).listHostSkills(),
    readHostSkill: async ({ ctx, input }) => (await config(ctx)).readHostSkill(input),
    writeHostSkill: async ({ ctx, input }) => (await config(ctx)).writeHostSkill(input),
    setHostSkillEnabled: async ({ ctx, input }) => (await config(ctx)).setHostSkillEnabled(input),
    deleteHostSkill: async ({ ctx, input }) => (await config(ctx)).deleteHostSkill(input),
    listHostPlugins: async ({ ctx }) => (await config(ctx)).listHostPlugins(),
    readHostPluginDetails: async ({ ctx, input }) =>
      (await config(ctx)).readHostPluginDetails(input),
    setHostPluginEnabled: async ({ ctx, input }) => (await config(ctx)).setHostPluginEnabled(input)
  }
}

/**
 * Asked for anew on each call and not kept between calls. It throws without a local backend, so
 * the routes above need no check of their own.
 */
const config = async (ctx: CodeRequestContext): Promise<LocalCode["config"]> =>
  (await requireLocalCode(ctx)).config
