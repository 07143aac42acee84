import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

/** What the page shows for print, as a file. */
export class PagePrintingRpcs extends RpcGroup.make(
  /** A PDF in base64. Its style sheet chooses paper and margins. */
  Rpc.make("pagePrinting.printToPdf", { success: Schema.String })
) {}
