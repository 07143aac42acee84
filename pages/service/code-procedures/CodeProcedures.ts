import type { MutationKey, QueryKey } from "@tanstack/react-query"
import type {
  LocalPluginAddress,
  LocalPluginDetails,
  LocalPluginList,
  LocalPluginSwitch,
  LocalPluginSwitched
} from "#shared/records/local-plugins/LocalPlugin.ts"
import type { RouteListRead, RouteRead } from "../routes/index.ts"

interface CodeQuery<Input, Data> {
  readonly queryOptions: (input: Input) => RouteRead<Data>
}

/** One whose copies somebody else's change can outdate. */
interface RefreshableCodeQuery<Input, Data> extends CodeQuery<Input, Data> {
  /** Finds the copies of all inputs. */
  readonly queryFilter: () => { readonly queryKey: QueryKey }
}

interface CodeMutation<Input, Data> {
  readonly mutationKey: () => MutationKey
  readonly mutationOptions: () => {
    readonly mutationKey: MutationKey
    readonly mutationFn: (input: Input) => Promise<Data>
  }
}

export const repositoryProviders = ["github", "gitlab"] as const
export type GitProvider = (typeof repositoryProviders)[number]

export interface GitProviderConnectionStatus {
  /** "connected", or why the provider is not. */
  readonly status: string
  /** With its port, if it has one. */
  readonly approvedHost?: string | null | undefined
}

/** Something that can run coding sessions. */
export interface CodeHost {
  /** "local" for this machine. */
  readonly kind: string
}

/** What pages ask of the code service. */
export interface CodeProcedures {
  readonly sessions: {
    readonly byId: CodeQuery<{ readonly id: string }, unknown>
    readonly messages: {
      readonly infiniteQueryOptions: (input: {
        readonly sessionId: string
      }) => RouteListRead<unknown>
    }
  }
  readonly gitProvider: {
    readonly connectionStatus: CodeQuery<
      { readonly provider: GitProvider },
      GitProviderConnectionStatus
    >
  }
  readonly hosts: {
    /** Of a project, or without one all. */
    readonly list: CodeQuery<
      { readonly projectId?: string },
      { readonly hosts: readonly CodeHost[] }
    >
  }
  readonly sessionConfig: {
    readonly listHostPlugins: RefreshableCodeQuery<void, LocalPluginList>
    readonly readHostPluginDetails: RefreshableCodeQuery<LocalPluginAddress, LocalPluginDetails>
    /** Refuses with the reason "config_change_refused", and says why. */
    readonly setHostPluginEnabled: CodeMutation<LocalPluginSwitch, LocalPluginSwitched>
  }
}
