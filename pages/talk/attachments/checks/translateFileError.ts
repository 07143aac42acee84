/*
 * Turns an error into the user's language: its code completes the key under file_upload, and its
 * other values go along as the message's arguments.
 */
import type { TranslateChat } from "../TranslateChat.ts"
import type { CountError, FileError } from "./fileErrors.ts"

export const translateFileError = (
  { error: { code, args } }: FileError,
  t: TranslateChat
): string => t(`file_upload.${code}`, args)

export const translateCountError = (
  { code, count, fileType }: CountError,
  t: TranslateChat
): string => t(`file_upload.${code}`, { count, fileType })
