import { AppProvidedToolsRpcs } from "../../records/app-provided-tools/rpc.ts"
import { BotRpcs } from "../bots/rpc.ts"
import { ClipboardImageRpcs } from "../clipboard-images/rpc.ts"
import { CodeLocalSettingsRpcs } from "../code-settings/rpc.ts"
import { DesktopFolderAccessRpcs } from "../computer-access/rpc.ts"
import { DeveloperToolsRpcs } from "../developer-tools/rpc.ts"
import { DictationHistoryRpcs, DictationSettingsRpcs } from "../dictation/rpc.ts"
import { FindBarRpcs } from "../find-bar/rpc.ts"
import { LocalCodeStorageRpcs } from "../local-code-storage/rpc.ts"
import { LocalFileRpcs } from "../local-files/rpc.ts"
import { PagePrintingRpcs } from "../page-printing/rpc.ts"
import { ProjectFolderRpcs } from "../project-folders/rpc.ts"
import { QuorvelAppRpcs } from "../quorvel-apps/rpc.ts"
import { RecordingRpcs } from "../recording/rpc.ts"
import { SporleRpcs } from "../self-review/rpc.ts"
import { ReportingRpcs } from "../telemetry/reportingRpcs.ts"
import { VoiceInputRpcs } from "../voice-input/rpc.ts"
import { StartRpcs } from "./StartRpcs.ts"

/**
 * All that pages can ask the main process for. Every group joins here or in `StartRpcs`: what stands here comes to a
 * page with the first question to it.
 */
export const DesktopRpcs = StartRpcs.merge(
  AppProvidedToolsRpcs,
  BotRpcs,
  ClipboardImageRpcs,
  CodeLocalSettingsRpcs,
  DesktopFolderAccessRpcs,
  DeveloperToolsRpcs,
  DictationHistoryRpcs,
  DictationSettingsRpcs,
  FindBarRpcs,
  LocalCodeStorageRpcs,
  LocalFileRpcs,
  PagePrintingRpcs,
  ProjectFolderRpcs,
  QuorvelAppRpcs,
  RecordingRpcs,
  ReportingRpcs,
  SporleRpcs,
  VoiceInputRpcs
)
