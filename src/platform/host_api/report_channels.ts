export interface TrackChannel {
  toHost: {
    commitut(event: TrackedEvent): void;
    /** Takes an event as it is, on an iPhone. */
    customAdvance(event: TrackedEvent): void;
    pageAppear(): void;
    pageDisAppear(): void;
  };
}

export interface TrackedEvent {
  readonly type: string;
  /** The number of its kind, -1 for a page that is entered. */
  readonly eventId: number;
  /** The page, twice. */
  readonly name: string;
  readonly pageName: string;
  /** What has happened there, twice. Empty for a page that is entered. */
  readonly comName: string;
  readonly arg1: string;
  readonly params: Readonly<Record<string, string | null | undefined>>;

  // Only for a page that is entered: two empty texts, and its parameters once more.

  readonly arg2?: string;
  readonly arg3?: string;
  readonly param?: TrackedEvent['params'];
}

export interface MonitorChannel {
  toHost: {
    /** Starts the reporter. Records come only once it has answered. */
    init(settings: {
      appId: string;
      appSecret: string;
      prd: string;
      bver: string;
      /** The user or the device. */
      uid: string;
      intl: boolean;
    }): void;
    dlvReport(record: { logType: string; data: Readonly<Record<string, string>> }): void;
  };
}
