import { RpcGroup } from "effect/rpc"
import { AuthRpcs } from "../account/rpc.ts"
import { DownloadRpcs } from "../downloads/rpc.ts"
import { ShortcutRpcs } from "../keybindings/rpc.ts"
import { ModuleCommandRpcs } from "../modules/commandRpcs.ts"
import { NavigationRpcs } from "../navigation/rpc.ts"
import { CodeCloudRpcs } from "../network/codeCloudRpcs.ts"
import { NetworkRpcs } from "../network/rpc.ts"
import { NotificationsRpcs } from "../notifications/rpc.ts"
import { QuerySyncRpcs } from "../query-sync/rpc.ts"
import { ServerRpcs } from "../server/rpc.ts"
import { ShellRpcs } from "../shell/rpc.ts"
import { TelemetryRpcs } from "../telemetry/rpc.ts"
import { UpdateRpcs } from "../updates/rpc.ts"

/** All that pages may ask for as soon as they begin. */
export const StartRpcs = RpcGroup.make().merge(
  AuthRpcs,
  CodeCloudRpcs,
  DownloadRpcs,
  ModuleCommandRpcs,
  NavigationRpcs,
  NetworkRpcs,
  NotificationsRpcs,
  QuerySyncRpcs,
  ServerRpcs,
  ShellRpcs,
  ShortcutRpcs,
  TelemetryRpcs,
  UpdateRpcs
)
