import type { IncomingMessage, ServerResponse } from "node:http"
import { json } from "node:stream/consumers"
import { internalReportSchema, REPORT_SCREENSHOT_LIMITS } from "#shared/service/internalReport.ts"
import type { Account } from "../people/Account.ts"

/** The largest picture in base64, and everything else of a report. */
const maxBytes = REPORT_SCREENSHOT_LIMITS.maxBytes * 1.5

/** Keeps what the makers' own people report, once for each report however often it comes. */
export async function answerInternalReport(
  request: IncomingMessage,
  response: ServerResponse,
  { person, own }: Account
): Promise<void> {
  const refuse = (status: number): void => void response.writeHead(status).end()
  if (!person.isMaker) refuse(403)
  else if (request.method !== "POST") refuse(405)
  else if (Number(request.headers["content-length"]) > maxBytes) refuse(413)
  else {
    const { data: report } = internalReportSchema.safeParse(await json(request).catch(() => null))
    if (!report) {
      refuse(400)
      return
    }
    own.write(`internalReports/${report.reportId}`, report)
    response.writeHead(204).end()
  }
}
