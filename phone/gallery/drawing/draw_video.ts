/*
 * Makes an MP4 by encoding a few seconds of picture and sound and copying the encoded packets
 * until the duration is filled. The video is split into equal shots, each with its own short
 * movement from encodeMovement; one tune from encodeTune serves the whole length. Both come as
 * lists of pieces, which repeat stamps with new times and hands to the output's tracks. Times are
 * in seconds there, but in microseconds at the encoders.
 */
import {
  BufferTarget,
  EncodedAudioPacketSource,
  EncodedPacket,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
} from 'mediabunny';
import type { GalleryMedia } from '../gallery_media';
import { drawScene } from './draw_picture';
import { round } from './scene';
import { composeTune } from './tune';

const frameRate = 12;
const sampleRate = 48_000;

/** After that the movement begins anew, and the tune. */
const movementLength = 3;
const tuneLength = 8;

/** How long it takes at least until the picture changes. */
const shotLength = 50;

/** An encoded piece, and what the first one brings along for the decoder. */
interface Piece<Meta> {
  readonly packet: EncodedPacket;
  readonly meta: Meta | undefined;
}

/**
 * The whole video of a motif, as MP4. Movements and tune repeat themselves, and are encoded only
 * once: so a long video is there as soon as a short one.
 */
export async function drawVideo(media: GalleryMedia): Promise<Blob> {
  // A missing duration counts as zero: there are no shots then, and no packet is added.
  const seconds = (media.duration ?? 0) / 1000;
  const output = new Output({
    format: new Mp4OutputFormat({ fastStart: 'in-memory' }),
    target: new BufferTarget(),
  });
  const video = new EncodedVideoPacketSource('avc');
  const audio = new EncodedAudioPacketSource('opus');
  // Tracks and tags have to be known to the output before it starts.
  output.addVideoTrack(video, { frameRate });
  output.addAudioTrack(audio);
  output.setMetadataTags({ creationTime: new Date(media.dateTaken) });
  await output.start();

  // Rounding up keeps a shot within 50 seconds: 120 seconds give 3 shots of 40.
  const shots = Math.ceil(seconds / shotLength);
  for (let shot = 0; shot < shots; shot++) {
    const pieces = await encodeMovement(media, shot);
    await repeat(pieces, (shot * seconds) / shots, ((shot + 1) * seconds) / shots, (...piece) =>
      video.add(...piece),
    );
  }
  await repeat(await encodeTune(media.id), 0, seconds, (...piece) => audio.add(...piece));
  // The buffer of the target is filled only by this, so it must come before the file is read.
  await output.finalize();
  return new Blob([output.target.buffer ?? ''], { type: media.mimeType });
}

/** Adds the pieces again and again, from a time to another one. */
async function repeat<Meta>(
  pieces: readonly Piece<Meta>[],
  start: number,
  end: number,
  add: (packet: EncodedPacket, meta?: Meta) => Promise<void>,
) {
  // The pieces must not be empty and need a duration: the only way out of the endless loop is the
  // return inside the inner one.
  const length = pieces.reduce((total, { packet }) => total + packet.duration, 0);
  for (let from = start; ; from += length) {
    for (const { packet, meta } of pieces) {
      const timestamp = from + packet.timestamp;
      // Half a packet of tolerance absorbs rounding errors. At 12 frames a second and an end of
      // 40, the frame at 39.917 is added, but one at 39.9999 is not: it would fall together with
      // the first frame of the next shot.
      if (timestamp > end - packet.duration / 2) return;
      // The same packet is used in many rounds, so each gets a copy with its own time.
      await add(packet.clone({ timestamp }), meta);
    }
  }
}

async function encodeMovement(media: GalleryMedia, shot: number) {
  const { width, height, motif, dateTaken } = media;
  if (!motif) throw new Error('Only samples can be drawn');
  const pieces: Piece<EncodedVideoChunkMetadata>[] = [];
  const encoder = new VideoEncoder({
    output: (chunk, meta) => pieces.push({ packet: EncodedPacket.fromEncodedChunk(chunk), meta }),
    error: reportError,
  });
  encoder.configure({
    codec: 'avc1.42001f',
    width,
    height,
    framerate: frameRate,
    bitrate: 500_000,
  });
  const canvas = new OffscreenCanvas(width, height);
  for (let index = 0; index < movementLength * frameRate; index++) {
    // Runs through 36 frames and stops at 35/36 of a round. The next one would equal the first, so
    // the repetition joins without a doubled picture.
    const moment = (index / frameRate / movementLength) * round;
    // The scene seeds the random choices of the drawing. Adding the shot gives each shot another
    // view, while all frames within one keep the same.
    drawScene(canvas, { ...motif, scene: motif.scene + shot, moment }, dateTaken);
    const duration = 1e6 / frameRate;
    const frame = new VideoFrame(canvas, { timestamp: index * duration, duration });
    // Each repetition starts again at this frame, which therefore must be decodable without the
    // ones before it.
    encoder.encode(frame, { keyFrame: index === 0 });
    // A frame holds memory outside the reach of prompt garbage collection, and the encoder keeps
    // what it needs.
    frame.close();
  }
  // The encoder delivers its chunks later through the callback; without waiting, the list would be
  // returned incomplete.
  await encoder.flush();
  encoder.close();
  return pieces;
}

async function encodeTune(seed: number) {
  const pieces: Piece<EncodedAudioChunkMetadata>[] = [];
  const encoder = new AudioEncoder({
    output: (chunk, meta) => pieces.push({ packet: EncodedPacket.fromEncodedChunk(chunk), meta }),
    error: reportError,
  });
  encoder.configure({ codec: 'opus', sampleRate, numberOfChannels: 1, bitrate: 32_000 });
  const data = composeTune(seed, tuneLength, sampleRate);
  // With a single channel, each sample is a frame of its own.
  const numberOfFrames = data.length;
  // The whole tune goes in as one block, and the encoder cuts it into packets.
  encoder.encode(
    new AudioData({
      format: 'f32',
      sampleRate,
      numberOfFrames,
      numberOfChannels: 1,
      timestamp: 0,
      data,
    }),
  );
  await encoder.flush();
  encoder.close();
  return pieces;
}
