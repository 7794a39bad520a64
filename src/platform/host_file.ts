/** A file of the phone that its host serves. An `img` or a `video` may load it, but never `fetch`. */
export class HostFile {
  constructor(
    readonly path: string,
    /** Another one as soon as the file has changed. */
    readonly address: string,
  ) {}
}
