/*
 * Checks how failed uploads are split, explained and worded. The first test drives the batching
 * with an upload that refuses any batch holding "bad". The others build client errors by hand and
 * compare the English texts that come out.
 */
import { TRPCClientError } from "@trpc/client"
import { expect, it } from "vitest"
import { t } from "../fixtures/englishTexts.ts"
import { processUploadFileError } from "./processUploadFileError.ts"
import { getFileUploadRateLimitMessage } from "./rateLimit.ts"
import { toUploadRefusalError } from "./refusals.ts"
import { uploadInBatches } from "./uploadInBatches.ts"

/**
 * The code under test reads `data` from the client error, so each case only has to vary that part.
 */
const refused = (data: unknown) =>
  new TRPCClientError("refused", {
    result: { error: { code: -32_600, message: "refused", data } } as never
  })

const upload = async (batch: readonly string[]) => {
  if (batch.includes("bad")) throw new Error("refused")
  return batch.map((name) => `/${name}`)
}
const batches = { maxBatchSize: 3, upload, isFileRejection: () => true }

it("sends the files of a refused batch one by one", async () => {
  // With three to a batch, "a", "bad" and "b" go first and are refused. Sent singly, only "bad"
  // fails, and "c" follows in its own batch.
  const result = await uploadInBatches({ ...batches, attachments: ["a", "bad", "b", "c"] })
  expect(result.uploads).toEqual(["/a", "/b", "/c"])
  expect(result.failures.map(({ attachment }) => attachment)).toEqual(["bad"])
  // Nothing was uploaded, so the first failure is thrown and not returned.
  await expect(uploadInBatches({ ...batches, attachments: ["bad"] })).rejects.toThrow("refused")
  // When no single file is to blame, the whole first batch fails and only "c" gets through.
  const together = { ...batches, isFileRejection: () => false, attachments: ["a", "bad", "b", "c"] }
  expect((await uploadInBatches(together)).uploads).toEqual(["/c"])
})

const attachments = [{ name: "a.txt" }, { name: "b.txt" }]
const rejected = { reason: "file_upload_rejected", fileName: "a.txt" }

// A message of "refused" means that the error came through unchanged: the rejection is unknown, or
// it needs a file name and has none. In the input issue, index 1 of the path picks “b.txt”.
it.each([
  { data: { ...rejected, rejection: "empty_file" }, message: "“a.txt” is empty." },
  { data: { ...rejected, rejection: "new one" }, message: "refused" },
  { data: { ...rejected, rejection: "too_large", fileName: null }, message: "refused" },
  {
    data: { ...rejected, rejection: "uploads_disabled", fileName: null },
    message: "Your organization doesn’t allow attached files."
  },
  {
    data: {
      code: "BAD_REQUEST",
      inputIssues: [{ code: "too_big", path: ["attachments", 1, "size"] }]
    },
    message: "“b.txt” is too large for the service."
  },
  { data: { rejection: "empty_file" }, message: "“b.txt” is empty." },
  {
    data: { code: "TOO_MANY_REQUESTS", rateLimit: { quota: 20, windowSeconds: 3600 } },
    message: "You can upload 20 files in an hour. Try again later."
  }
])("says of a refusal with $data: $message", ({ data, message }) => {
  // Refusals are worded first. A rate limit passes through that step untouched and gets its text
  // from the outer call.
  const request = { error: refused(data), attachments, failedAttachment: attachments[1] }
  expect(processUploadFileError(toUploadRefusalError(request, t), t)).toMatchObject({ message })
})

// 7200 is no whole number of days but is 2 hours. 90 is no whole number of minutes and stays in
// seconds, and 59.2 is rounded up to 60 first.
it.each([
  { windowSeconds: 7200, window: "2 hours" },
  { windowSeconds: 90, window: "90 seconds" },
  { windowSeconds: 59.2, window: "a minute" },
  { windowSeconds: 604_800, window: "a week" }
])("reads $windowSeconds s as $window", ({ windowSeconds, window }) => {
  const rateLimit = { quota: 1, windowSeconds, retryAfterSeconds: null }
  expect(getFileUploadRateLimitMessage(rateLimit, t)).toContain(`1 file in ${window}.`)
})
