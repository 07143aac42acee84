/** A grey dot, stretched to where the picture would be. */
export const OMITTED_PICTURE_HREF =
  "data:image/gif;base64,R0lGODlhAQABAIAAAODg4ODg4CH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=="
