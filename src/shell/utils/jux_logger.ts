type LogLevel = 'debug' | 'info' | 'error';

interface LogEvent {
  readonly level: LogLevel;
  readonly message: string;
  readonly error?: unknown;
}

interface LoggerSettings {
  /** Lets an event through; without one, development builds write all and others nothing. */
  readonly filter?: (event: LogEvent) => boolean;
  readonly printer?: (event: LogEvent) => string;
  readonly output?: Pick<Console, LogLevel>;
}

/** Writes to the console, with its name in front of every message. */
export class JUXLogger {
  static readonly #loggers = new Map<string, JUXLogger>();

  /** The one logger of a name. Its settings are those of the first who asks for it. */
  static get({ name = 'Default', ...settings }: LoggerSettings & { name?: string } = {}) {
    const logger = JUXLogger.#loggers.get(name) ?? new JUXLogger(name, settings);
    JUXLogger.#loggers.set(name, logger);
    return logger;
  }

  private constructor(
    private readonly name: string,
    private readonly settings: LoggerSettings,
  ) {}

  d(message: unknown, error?: unknown) {
    this.log('debug', message, error);
  }

  info(message: unknown, error?: unknown) {
    this.log('info', message, error);
  }

  error(message: unknown, error?: unknown) {
    this.log('error', message, error);
  }

  log(level: LogLevel, message: unknown, error?: unknown) {
    const {
      filter = () => import.meta.env.DEV,
      printer = layOut,
      output = console,
    } = this.settings;
    const event = { level, message: `${this.name} ${message}`, error };
    if (filter(event)) output[level](printer(event));
  }
}

const divider = '─'.repeat(120);

function layOut({ message, error }: LogEvent) {
  const lines = [divider, new Date().toLocaleTimeString(), message];
  if (error !== undefined) lines.push(String(error), ...getStack(error));
  return [...lines, divider].join('\n');
}

/** The top of the call stack. Some browsers put the error itself above it. */
function getStack(error: unknown) {
  const stack = error instanceof Error ? error.stack : undefined;
  return stack?.replace(String(error), '').trim().split('\n', 8) ?? [];
}
