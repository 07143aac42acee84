import type { IncomingMessage, ServerResponse } from "node:http"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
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
  else {
    const body = await readBody(request).catch(() => null)
    const { data: report } = internalReportSchema.safeParse(body && parseJson(body))
    if (body === null) refuse(413)
    else if (!report) refuse(400)
    else {
      own.write(`internalReports/${report.reportId}`, report)
      response.writeHead(204).end()
    }
  }
}

/** Null when it is too much. The app streams it, and does not say how long it will be. */
async function readBody(request: IncomingMessage): Promise<string | null> {
  const chunks: Buffer[] = []
  let length = 0
  for await (const chunk of request as AsyncIterable<Buffer>) {
    length += chunk.length
    if (length <= maxBytes) chunks.push(chunk)
  }
  return length > maxBytes ? null : Buffer.concat(chunks).toString()
}
