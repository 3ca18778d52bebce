/*
 * Makes the splash page as one data URL, from a style, a body and a script that work together
 * through element ids. The host drives it from outside by calling setMirevoSplashStatus on the
 * page's window with a whole status. In the other direction a button calls the method of
 * window.mirevoSplash that its data-action names, and the outcome appears in the feedback line.
 */
import { inlinePageUrl, LOGO } from './inline-page.ts';

/**
 * The class failed on the status row swaps the spinner for the warning sign and turns the frame to
 * the error colour. The log panel has min-height: 0 so that it can shrink and scroll inside. The
 * body has a fixed height and hides its overflow, so a long log would otherwise push the buttons
 * out of reach.
 */
const style = `
  body { display: flex; flex-direction: column; justify-content: center; gap: 16px; padding: 32px 40px 16px; background: var(--surface); }
  header { margin-bottom: 8px; text-align: center; }
  header svg { width: 64px; }
  h1 { margin: 12px 0 4px; font-size: 24px; line-height: 32px; font-weight: 600; }
  h2 { padding: 8px 12px; border-bottom: 1px solid var(--line); font-size: 12px; }
  header p, h2, #detail, #feedback { color: var(--muted); }
  .status { display: flex; gap: 12px; align-self: center; min-width: 360px; padding: 12px 16px; border: 1px solid var(--line); border-radius: 8px; background: var(--panel); }
  .status > div { flex: 1; }
  #status { font-size: 15px; line-height: 22px; font-weight: 600; }
  #detail { max-height: 180px; overflow: auto; white-space: pre-wrap; overflow-wrap: anywhere; }
  .spinner, .warning { flex: none; width: 22px; height: 22px; }
  .spinner { border: 2px solid var(--line); border-top-color: var(--primary); border-radius: 50%; animation: spin 0.9s linear infinite; }
  .warning, .failed .spinner { display: none; }
  .failed { align-self: stretch; border-color: var(--error); color: var(--error); animation: shake 0.3s; }
  .failed .warning { display: block; }
  .failed #detail { color: var(--text); }
  #log-panel { display: flex; flex-direction: column; min-height: 0; border: 1px solid var(--line); border-radius: 8px; background: var(--panel); }
  /* A reversed column keeps the newest line in view. */
  #log { display: flex; flex-direction: column-reverse; padding: 8px 12px; overflow: auto; font: 11px/17px ui-monospace, monospace; white-space: pre-wrap; overflow-wrap: anywhere; }
  #actions { display: flex; justify-content: center; gap: 8px; }
  button { padding: 5px 14px; }
  #feedback { flex: none; min-height: 20px; text-align: center; overflow-wrap: anywhere; }
  @keyframes spin { to { rotate: 1turn; } }
  @keyframes shake { 25% { translate: -5px; } 75% { translate: 5px; } }
  @media (prefers-reduced-motion) { .failed { animation: none; } }
`;

/**
 * The texts here are what shows until the first status arrives. Log and buttons start hidden, and
 * the script reveals them. A data-action must match a method name of window.mirevoSplash, and
 * data-done is the text shown after that method succeeds.
 */
const body = `
  <header>${LOGO}<h1>Mirevo Desktop</h1><p>Starting...</p></header>
  <div class="status" id="status-row" role="status">
    <span class="spinner"></span>
    <svg class="warning" role="img" aria-label="Warning" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"><path d="M12 3 2 21h20zM12 10v4M12 17.5v.1"/></svg>
    <div>
      <p id="status">Starting local backend...</p>
      <p id="detail">Please wait, this usually takes a few seconds.</p>
    </div>
  </div>
  <section id="log-panel" aria-labelledby="log-title" hidden>
    <h2 id="log-title">Recent backend log</h2>
    <pre id="log" tabindex="0"></pre>
  </section>
  <div id="actions" role="group" aria-label="Startup error actions" hidden>
    <button data-action="openLogs" data-done="Logs folder opened.">Open logs</button>
    <button data-action="copyDiagnostics" data-done="Diagnostic report copied to clipboard.">Copy diagnostics</button>
    <button data-action="quit" data-done="Closing Mirevo Desktop..." class="primary">Quit</button>
  </div>
  <p id="feedback" aria-live="polite"></p>
`;

/**
 * It stands at the end of the body, so the buttons exist when it looks for them. Each status
 * replaces the former one entirely: failed without a logPreview shows the buttons, hides the panel
 * and empties the log. Texts are set as textContent, so markup in a log line stays plain text. A
 * click takes the method off its object, so that method must not rely on this. If it is absent,
 * nothing is called and the feedback says so. The button is disabled during the call, and usable
 * again after a failure too.
 */
const script = `
  const element = (id) => document.getElementById(id);
  const say = (text) => (element('feedback').textContent = text);

  window.setMirevoSplashStatus = ({ status, detail, failed, logPreview }) => {
    element('status').textContent = status ?? '';
    element('detail').textContent = detail ?? '';
    element('status-row').classList.toggle('failed', Boolean(failed));
    element('actions').hidden = !failed;
    element('log-panel').hidden = !logPreview;
    element('log').textContent = logPreview ?? '';
    say('');
  };

  for (const button of document.querySelectorAll('button')) {
    button.addEventListener('click', async () => {
      const action = window.mirevoSplash?.[button.dataset.action];
      button.disabled = true;
      say('');
      try {
        await action?.();
        say(action ? button.dataset.done : 'Startup action is not available.');
      } catch (error) {
        say(error?.message || 'Action failed.');
      }
      button.disabled = false;
    });
  }
`;

/**
 * The title is the one part that varies, and inlinePageUrl escapes it.
 */
export function splashPageUrl(title: string): string {
  return inlinePageUrl({ title, style, body, script });
}
