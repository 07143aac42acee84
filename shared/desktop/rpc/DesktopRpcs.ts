import { RpcGroup } from "effect/rpc"
import { AppProvidedToolsRpcs } from "../../records/app-provided-tools/rpc.ts"
import { AuthRpcs } from "../account/rpc.ts"
import { ClipboardImageRpcs } from "../clipboard-images/rpc.ts"
import { CodeLocalSettingsRpcs } from "../code-settings/rpc.ts"
import { DownloadRpcs } from "../downloads/rpc.ts"
import { ShortcutRpcs } from "../keybindings/rpc.ts"
import { LocalCodeStorageRpcs } from "../local-code-storage/rpc.ts"
import { LocalFileRpcs } from "../local-files/rpc.ts"
import { ModuleCommandRpcs } from "../modules/commandRpcs.ts"
import { NavigationRpcs } from "../navigation/rpc.ts"
import { CodeCloudRpcs } from "../network/codeCloudRpcs.ts"
import { NetworkRpcs } from "../network/rpc.ts"
import { NotificationsRpcs } from "../notifications/rpc.ts"
import { PagePrintingRpcs } from "../page-printing/rpc.ts"
import { ProjectFolderRpcs } from "../project-folders/rpc.ts"
import { QuerySyncRpcs } from "../query-sync/rpc.ts"
import { QuorvelAppRpcs } from "../quorvel-apps/rpc.ts"
import { SporleRpcs } from "../self-review/rpc.ts"
import { ServerRpcs } from "../server/rpc.ts"
import { ShellRpcs } from "../shell/rpc.ts"
import { TelemetryRpcs } from "../telemetry/rpc.ts"
import { UpdateRpcs } from "../updates/rpc.ts"

/** All that pages can ask the main process for. Every group joins here. */
export const DesktopRpcs = RpcGroup.make().merge(
  AppProvidedToolsRpcs,
  AuthRpcs,
  ClipboardImageRpcs,
  CodeCloudRpcs,
  CodeLocalSettingsRpcs,
  DownloadRpcs,
  LocalCodeStorageRpcs,
  LocalFileRpcs,
  ModuleCommandRpcs,
  NavigationRpcs,
  NetworkRpcs,
  NotificationsRpcs,
  PagePrintingRpcs,
  ProjectFolderRpcs,
  QuerySyncRpcs,
  QuorvelAppRpcs,
  ServerRpcs,
  ShellRpcs,
  ShortcutRpcs,
  SporleRpcs,
  TelemetryRpcs,
  UpdateRpcs
)
