import { TRPCClientError } from "@trpc/client"
import { expect, it, vi } from "vitest"
import { t } from "../fixtures/englishTexts.ts"
import { FileUploadRequestError } from "./errors.ts"
import { processUploadFileError } from "./processUploadFileError.ts"
import { getFileUploadRateLimitMessage } from "./rateLimit.ts"
import { toUploadRefusalError } from "./refusals.ts"
import {
  isConcurrentUpdate,
  isTransientUploadPutError,
  isTrpcTransportError,
  waitBeforeResend,
  withRetry
} from "./retry.ts"
import { uploadInBatches } from "./uploadInBatches.ts"

const failed = (status: number, body: unknown = "") =>
  new FileUploadRequestError({
    status,
    statusText: "",
    responseText: typeof body === "string" ? body : JSON.stringify(body)
  })
const refused = (data: unknown) =>
  new TRPCClientError("refused", {
    result: { error: { code: -32_600, message: "refused", data } } as never
  })
const aborted = new DOMException("Upload aborted", "AbortError")

it.each([
  { error: failed(0), isTransient: true, isConcurrent: false },
  { error: failed(400), isTransient: false, isConcurrent: false },
  { error: failed(404), isTransient: false, isConcurrent: false },
  { error: failed(408), isTransient: true, isConcurrent: false },
  { error: failed(429), isTransient: true, isConcurrent: false },
  { error: failed(503), isTransient: true, isConcurrent: false },
  { error: failed(503, { error: { retryable: false } }), isTransient: false, isConcurrent: false },
  { error: failed(409, "<html>"), isTransient: false, isConcurrent: true },
  {
    error: failed(409, { error: { code: "concurrent_update" } }),
    isTransient: false,
    isConcurrent: true
  },
  { error: failed(409, { error: { code: "exists" } }), isTransient: false, isConcurrent: false },
  { error: new TypeError("Failed to fetch"), isTransient: true, isConcurrent: false },
  { error: aborted, isTransient: false, isConcurrent: false }
])("$error.message: again $isTransient, resend $isConcurrent", (failure) => {
  const { error, isTransient, isConcurrent } = failure
  expect([isTransientUploadPutError(error), isConcurrentUpdate(error)]).toEqual([
    isTransient,
    isConcurrent
  ])
})

it("tells a call without an answer from a refused and from a canceled one", () => {
  const noNetwork = new TypeError("Failed to fetch")
  const errors = [
    TRPCClientError.from(noNetwork),
    new Error("no", { cause: noNetwork }),
    refused({ code: "BAD_REQUEST" }),
    new Error("stopped", { cause: aborted })
  ]
  expect(errors.map(isTrpcTransportError)).toEqual([true, true, false, false])
})

it("tries four times, and not at all again what can't succeed", async () => {
  vi.useFakeTimers()
  const retries: unknown[] = []
  let tries = 0
  const run = () => {
    tries++
    return Promise.reject(failed(503))
  }
  const onRetry = (_error: unknown, retry: number, delayMs: number) =>
    retries.push([retry, delayMs])
  const result = withRetry(run, isTransientUploadPutError, { onRetry }).catch(String)
  await vi.runAllTimersAsync()
  expect(await result).toContain("503")
  expect(retries).toEqual([
    [1, 500],
    [2, 500],
    [3, 500]
  ])
  expect(tries).toBe(4)
  await withRetry(run, () => false).catch(String)
  expect(tries).toBe(5)
  vi.useRealTimers()
})

it("ends the wait before a resend at once when the upload is called off", async () => {
  const calledOff = new AbortController()
  const wait = waitBeforeResend(9, calledOff.signal)
  calledOff.abort()
  await expect(wait).rejects.toThrow("aborted")
  await expect(waitBeforeResend(1, calledOff.signal)).rejects.toThrow("aborted")
})

const upload = async (batch: readonly string[]) => {
  if (batch.includes("bad")) throw new Error("refused")
  return batch.map((name) => `/${name}`)
}
const batches = { maxBatchSize: 3, upload, isFileRejection: () => true }

it("sends the files of a refused batch one by one", async () => {
  const result = await uploadInBatches({ ...batches, attachments: ["a", "bad", "b", "c"] })
  expect(result.uploads).toEqual(["/a", "/b", "/c"])
  expect(result.failures.map(({ attachment }) => attachment)).toEqual(["bad"])
  await expect(uploadInBatches({ ...batches, attachments: ["bad"] })).rejects.toThrow("refused")
  const together = { ...batches, isFileRejection: () => false, attachments: ["a", "bad", "b", "c"] }
  expect((await uploadInBatches(together)).uploads).toEqual(["/c"])
})

const attachments = [{ name: "a.txt" }, { name: "b.txt" }]
const rejected = { reason: "file_upload_rejected", fileName: "a.txt" }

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
  const request = { error: refused(data), attachments, failedAttachment: attachments[1] }
  expect(processUploadFileError(toUploadRefusalError(request, t), t)).toMatchObject({ message })
})

it.each([
  { windowSeconds: 7200, window: "2 hours" },
  { windowSeconds: 90, window: "90 seconds" },
  { windowSeconds: 59.2, window: "a minute" },
  { windowSeconds: 604_800, window: "a week" }
])("reads $windowSeconds s as $window", ({ windowSeconds, window }) => {
  const rateLimit = { quota: 1, windowSeconds, retryAfterSeconds: null }
  expect(getFileUploadRateLimitMessage(rateLimit, t)).toContain(`1 file in ${window}.`)
})
