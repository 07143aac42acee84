import type {
  LocalPlugin,
  LocalPluginDetails,
  LocalPluginList,
  LocalPluginSwitch
} from "#shared/records/local-plugins/LocalPlugin.ts"
import type { CodeProcedures } from "../../../../service/code-procedures/index.ts"
import { withSwitched } from "../model/withSwitched.ts"

export interface ExampleHost {
  readonly plugins: readonly LocalPlugin[]
  readonly unreadableProjects?: readonly string[]
  readonly details?: Partial<LocalPluginDetails>
  /** Of the hosts that run sessions. */
  readonly kinds?: readonly string[]
  /** Asked before each read, which then fails. */
  readonly isDown?: () => boolean
  /** Runs before a switch takes effect, which fails when it throws. */
  readonly onSwitch?: (change: LocalPluginSwitch) => unknown
}

const someDetails: LocalPluginDetails = {
  version: "2.1.0",
  author: "The harbour office",
  license: "MIT",
  homepage: "https://harbour.example/plugin",
  root: "/home/nora/.plugins/harbour",
  skills: ["berth-request", "tide-table"],
  commands: [],
  agents: ["pilot"],
  hooks: []
}

/** Keeps plugins like the code service on this machine does. */
export function createExampleHost({
  plugins,
  unreadableProjects = [],
  details,
  kinds = ["local", "cloud-sandbox"],
  isDown = () => false,
  onSwitch
}: ExampleHost): CodeProcedures {
  let list: LocalPluginList = { plugins, unreadableProjects }
  const switchPlugin = async (change: LocalPluginSwitch): Promise<void> => {
    await onSwitch?.(change)
    list = withSwitched(list, change)
  }
  const query = (name: string, answer: () => unknown) => ({
    queryFilter: () => ({ queryKey: [name] }),
    queryOptions: (input: unknown) => ({
      queryKey: [name, input],
      async queryFn() {
        if (isDown()) throw new Error("Nobody answers")
        // As it comes over a wire: nobody shares it with the host.
        return structuredClone(answer())
      },
      retry: false
    })
  })
  const mutationKey = ["switch"]
  const procedures = {
    hosts: { list: query("hosts", () => ({ hosts: kinds.map((kind) => ({ kind })) })) },
    sessionConfig: {
      listHostPlugins: query("plugins", () => list),
      readHostPluginDetails: query("details", () => ({ ...someDetails, ...details })),
      setHostPluginEnabled: {
        mutationKey: () => mutationKey,
        mutationOptions: () => ({ mutationKey, mutationFn: switchPlugin })
      }
    }
  }
  return procedures as unknown as CodeProcedures
}
