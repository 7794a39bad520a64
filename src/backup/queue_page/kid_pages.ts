/** Takes a picture as PNG. Gives whether it is now the child's. */
export type TakeAvatar = (png: Uint8Array<ArrayBuffer>) => Promise<boolean>;

/** The pages on which a family's creator changes its children. Whoever has them hands them in here. */
export const kidPages: {
  /** Opens the list of the family's children. */
  openManager?: (familyId: string) => void;
  /** Has the user choose a picture and cut it. */
  openAvatarPicker?: (onPicked: TakeAvatar) => void;
} = {};
