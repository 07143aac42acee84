import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"

export class PagePrintingRpcs extends RpcGroup.make(
  /**
   * A PDF in base64 of an HTML document, which may use the styles and fonts of the pages. Its style sheet
   * chooses paper and margins. Null once it is cancelled.
   */
  Rpc.make("pagePrinting.printToPdf", {
    payload: { id: Schema.String, html: Schema.String },
    success: Schema.NullOr(Schema.String)
  }),
  Rpc.make("pagePrinting.cancel", { payload: { id: Schema.String } })
) {}
