/** A setting of the build, from the .env files. A missing one fails by its name. */
export function setting(name: `VITE_${string}`): string {
  const value: unknown = import.meta.env[name];
  if (typeof value !== 'string') throw new Error(`No .env file sets ${name}`);
  return value;
}
