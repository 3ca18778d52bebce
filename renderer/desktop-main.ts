import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { ScreenState } from './frame/widgets/screen-state';

@Component({
  selector: 'app-root',
  imports: [ScreenState],
  template:
    '<app-screen-state state="failed" heading="Mirevo" detail="Hello" /><button class="btn btn-primary">Hi</button><input class="input" value="x"/>',
})
class AppComponent {}

await bootstrapApplication(AppComponent);
