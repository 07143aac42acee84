import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

const ProcessSample = Schema.Struct({
  /** In milliseconds since 1970. */
  at: Schema.Number,
  processes: Schema.Array(
    Schema.Struct({
      pid: Schema.Number,
      label: Schema.String,
      /** Processor time since it began. */
      cpuSeconds: Schema.Number,
      memoryMb: Schema.Number
    })
  )
})
/** What each process of the app costs at one moment. */
export type ProcessSample = typeof ProcessSample.Type

export class DeveloperToolsRpcs extends RpcGroup.make(
  Rpc.make("developerTools.sampleProcesses", { success: ProcessSample })
) {}
